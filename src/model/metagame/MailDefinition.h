// A message that the game server sends to players at some point of their progress.
#pragma once
#include "foundation/LocalizedString.h"
#include "gamedata/GameDatabaseElement.h"
#include "gamedata/contracts/Reward.h"

enum class MailOccasion { None, FirstCar, FirstContract, CarLevel, ServiceTrouble };
ENUM_NAMES(MailOccasion, None, FirstCar, FirstContract, CarLevel, ServiceTrouble)

class MailDefinition : public GameDatabaseElement {
public:
    MailOccasion SentOn = MailOccasion::None;
    std::int32_t CarLevelIndex = 0;  // that a car must reach
    Ref<LocalizedString> Subject, Body;
    RewardList AttachedRewards;
    FIELDS_OF_DERIVED(MailDefinition, GameDatabaseElement, SentOn, CarLevelIndex, Subject, Body, AttachedRewards)
};
