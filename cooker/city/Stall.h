// A market stall: a counter with goods under a striped cloth, and a lamp.
#pragma once
#include "cooker/city/CityModel.h"

namespace cook {

void AddStall(CityModel& model, const Frame3& at, std::uint32_t chance);

}  // namespace cook
