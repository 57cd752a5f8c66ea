// What players do, counted for their milestones and the missions of the day.
#pragma once
#include "localserver/progress/Progress.h"

class Trackables {
public:
    static void Count(Progress& progress, const Ref<TrackableDefinition>& trackable, int times = 1);
};
