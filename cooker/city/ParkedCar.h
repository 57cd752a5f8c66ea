// Cars that stand at the kerb, about a hundred triangles each.
#pragma once
#include "cooker/city/CityModel.h"

namespace cook {

void AddParkedCar(CityModel& model, const Frame3& at, std::uint32_t chance);

}  // namespace cook
