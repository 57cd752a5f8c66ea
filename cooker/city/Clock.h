// A split-flap clock on a post beside a market. The post and its board belong to the district; the digits are objects
// of their own, which flip.
#pragma once
#include "cooker/city/PlaceWriter.h"
#include "cooker/city/Roadside.h"

namespace cook {

// It faces those who come along the near lane of its road.
void BuildClockBoard(CityModel& model, const GroundShape& shape, const RoadsideThing& clock);
void AddClockDigits(PlaceWriter& writer, Job& job, const GroundShape& shape, const RoadsideThing& clock);

}  // namespace cook
