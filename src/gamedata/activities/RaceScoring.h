// What decides each kind of race.
#pragma once
#include "gamedata/activities/RaceDefinition.h"

enum class ScoreType {
    Points,  // more is better
    Time     // less is better: seconds
};
ENUM_NAMES(ScoreType, Points, Time)

class RaceScoring : public GameDatabaseElement {
public:
    Ref<RaceTypeDefinition> RaceType;
    ::ScoreType ScoreType = ::ScoreType::Time;
    FIELDS_OF_DERIVED(RaceScoring, GameDatabaseElement, RaceType, ScoreType)
};
