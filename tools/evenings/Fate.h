// The clock and the dice of this program. Whatever in it asks the standard library for the time or for chance (the
// game, its server, the libraries) is answered from here: the same seed leads to the same evening, down to the last id.
#pragma once
#include <cstdint>

class Fate {
public:
    static void Begin(std::uint64_t seed);
    static void Pass(double seconds);  // time stands still otherwise
};
