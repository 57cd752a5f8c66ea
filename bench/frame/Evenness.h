// How even the frames are that somebody sees who comes back to the game, goes out into the street and drives a race.
#pragma once
#include <string>

namespace Evenness {

// Starts the program twice more: once for a player who gets a car, then for the same one on another day.
bool Measure(const std::string& program);
int Play(const std::string& day, const std::string& folder);  // of main, for those starts

}  // namespace Evenness
