// What a player has and could lose, a line for each thing. Two books are equal, or tell where they differ.
#pragma once
#include "model/player/GameData.h"

struct Books {
    static std::string Of(const GameData& data);
    static std::string Of(const std::string& answer);  // of the server
    // "-" stands before what only the first has, "+" before what only the second has.
    static std::string Difference(const std::string& first, const std::string& second);
};
