// Turns the activities of a district plan into courses on its ground.
#pragma once
#include "cooker/city/GroundShape.h"
#include "world/Course.h"

namespace cook {

DistrictCourses MakeCourses(const GroundShape& shape);
DistrictCourses MakeCourses(const DistrictPlan& plan);

}  // namespace cook
