// How long a race or a challenge takes at least, in whatever car: worked out from its course while the content is
// cooked.
#pragma once
#include "gamedata/activities/ActivityDefinition.h"

class DriveTime : public GameDatabaseElement {
public:
    Ref<ActivityDefinition> Activity;
    float Seconds = 0;
    FIELDS_OF_DERIVED(DriveTime, GameDatabaseElement, Activity, Seconds)
};
