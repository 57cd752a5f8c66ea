// Where every player begins.
#pragma once
#include "localserver/progress/Progress.h"

Progress NewPlayer(DateTime now);

// New content brings districts and milestones that earlier players have never heard of.
void CatchUpWithContent(Progress& progress);
bool AddMissingDistricts(CarDto& car);  // whether there were any

// The server's clock may once have been ahead: what was to come on that later day comes now.
void MendTimes(Progress& progress, DateTime now);

// The missions of a day: those that are always there, others by chance, but only races and challenges that the player's
// contracts hold. They end at the next midnight.
DailyMissionsDto DrawDailyMissions(const GameDataDto& data, DateTime now);
