// The definitions that a car needs: its six models as the content has them, ranks, suspensions, tricks.
#pragma once
#include "gamedata/GameDatabase.h"
#include "gamedata/carbuild/CarBuild.h"

Owned<GameDatabase> MakeTestDatabase();  // the current one while it lives

// A car with upgrades that bring it to the rank.
CarBuild TestBuild(const std::string& model, int rank);
