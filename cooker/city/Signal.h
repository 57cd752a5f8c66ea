// Traffic lights on a post beside a lane.
#pragma once
#include "cooker/city/CityModel.h"
#include "cooker/city/Roadside.h"

namespace cook {

// Its arm reaches so far over the road.
void AddSignal(CityModel& model, const Frame3& at, const RoadsideThing& thing, float reach);

}  // namespace cook
