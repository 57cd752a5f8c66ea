// What the very first contract of every player holds: easy to find, easy to drive.
#pragma once
#include "gamedata/activities/ChallengeDefinition.h"
#include "gamedata/activities/RaceDefinition.h"

class FirstContract : public GameDatabaseElement {
public:
    std::vector<Ref<RaceDefinition>> Races;
    std::vector<Ref<ChallengeDefinition>> Challenges;
    FIELDS_OF_DERIVED(FirstContract, GameDatabaseElement, Races, Challenges)
};
