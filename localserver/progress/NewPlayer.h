// Where every player begins.
#pragma once
#include "localserver/progress/Progress.h"

Progress NewPlayer(DateTime now);

// The missions of a day: those that are always there, others by chance. They end at the next midnight.
DailyMissionsDto DrawDailyMissions(DateTime now);
