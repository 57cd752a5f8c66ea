// How long a race or a challenge takes at least, in whatever car, and how often it goes round: worked out from its
// course while the content is cooked.
#pragma once
#include "gamedata/activities/ActivityDefinition.h"

class DriveTime : public GameDatabaseElement {
public:
    Ref<ActivityDefinition> Activity;
    float Seconds = 0;
    std::int32_t Laps = 1;
    FIELDS_OF_DERIVED(DriveTime, GameDatabaseElement, Activity, Seconds, Laps)
};
