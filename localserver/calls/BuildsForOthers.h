// Cars as other games are asked to show them.
#pragma once
#include "gamedata/carbuild/CarBuild.h"

class BuildsForOthers {
public:
    static constexpr std::size_t Largest = 100 << 10;  // whoever joins gets those of a whole cruise in one message
    // A livery that is too much for them stays at home, and the car goes without. Throws BadCall where no car looks
    // like that.
    static CarBuild Of(CarBuild build);
};
