// The way that drivers take who know the city: along the course, or past its markers by the roads between them.
#pragma once
#include "world/Course.h"

Spline WayOf(const Course& course, const std::vector<Course>& roads);
