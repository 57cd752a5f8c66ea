// Computed players of five strengths race the ghosts of a pack. Whom they meet is the server's own choice; how they
// drive is what their strength says, more or less.
#pragma once
#include <string>
#include <vector>

#include "gamedata/carbuild/CarBuild.h"

void PlayLeague(const std::string& packs);

// Says whether something is as it should be. `AllIsRight` after that tells of all of them.
void Expect(bool isRight, const std::string& what);
bool AllIsRight();

std::vector<CarBuild> AllCars();  // in the order in which players get them, each without upgrades and with all
