// How even the frames are that somebody sees who comes back to the game, goes out into the street and drives a race.
#pragma once
#include <string>

namespace Evenness {

// Starts the program three times more: for a player who gets a car, and for the same one on two other days. On the
// first of them the graphics driver has yet to compile every shader.
bool Measure(const std::string& program);
int Play(const std::string& when, const std::string& folder);  // of main, for those starts

}  // namespace Evenness
