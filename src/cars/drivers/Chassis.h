// A car that only drives: nothing of it is seen or heard.
#pragma once
#include "cars/CarManager.h"

CarManager& SpawnChassis(const CarBuild& build, const Pose& pose);
