// What lies behind a car's panels and windows.
#pragma once
#include "cooker/cars/Bodyshop.h"

namespace cook {

void AddInterior(const Bodyshop& shop, CarParts& parts);  // seats, dashboard, wheel wells, floor
CarMesh BuildRollCage(const Bodyshop& shop);

}  // namespace cook
