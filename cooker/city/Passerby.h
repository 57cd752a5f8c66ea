// Somebody on a pavement.
#pragma once
#include "cooker/city/CityModel.h"

namespace cook {

// Which coat they wear, of eight.
constexpr std::uint32_t CoatOf(std::uint32_t chance) { return chance / 32 % 8; }

// Who talks looks at somebody who stands before them.
void AddPasserby(CityModel& model, const Frame3& at, std::uint32_t chance, bool isRaining, bool talks);

}  // namespace cook
