// Somebody on a pavement.
#pragma once
#include "cooker/city/CityModel.h"

namespace cook {

void AddPasserby(CityModel& model, const Frame3& at, std::uint32_t chance, bool isRaining);

}  // namespace cook
