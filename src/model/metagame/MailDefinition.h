// A message that the game server sends to players at some point of their progress.
#pragma once
#include "gamedata/GameDatabaseElement.h"
#include "gamedata/contracts/Reward.h"

class MailDefinition : public GameDatabaseElement {
public:
    std::string Subject, Body;
    RewardList AttachedRewards;
    FIELDS_OF_DERIVED(MailDefinition, GameDatabaseElement, Subject, Body, AttachedRewards)
};
