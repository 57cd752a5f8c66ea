// What is counted when a race or challenge of one kind has been played.
#pragma once
#include "gamedata/progression/TrackableDefinition.h"

class ActivityCounters : public GameDatabaseElement {
public:
    Ref<GameDatabaseElement> Kind;  // a RaceTypeDefinition or a ChallengeTypeDefinition
    std::vector<Ref<TrackableDefinition>> Played, Won;
    FIELDS_OF_DERIVED(ActivityCounters, GameDatabaseElement, Kind, Played, Won)
};
