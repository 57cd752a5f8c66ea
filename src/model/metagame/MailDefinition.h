// A message that the game server sends to players at some point of their progress.
#pragma once
#include "foundation/Language.h"
#include "gamedata/GameDatabaseElement.h"
#include "gamedata/contracts/Reward.h"

enum class MailOccasion { None, FirstCar, FirstContract, CarLevel, ServiceTrouble };
ENUM_NAMES(MailOccasion, None, FirstCar, FirstContract, CarLevel, ServiceTrouble)

class MailDefinition : public GameDatabaseElement {
public:
    struct Letter {
        ::Language Language = ::Language::English;
        std::string Subject, Body;
        FIELDS(Letter, Language, Subject, Body)
    };

    MailOccasion SentOn = MailOccasion::None;
    std::int32_t CarLevelIndex = 0;  // that a car must reach
    std::vector<Letter> Letters;     // one in each language, the English one first
    RewardList AttachedRewards;
    FIELDS_OF_DERIVED(MailDefinition, GameDatabaseElement, SentOn, CarLevelIndex, Letters, AttachedRewards)

    const Letter& In(Language language) const {
        const auto found = std::ranges::find(Letters, language, &Letter::Language);
        return found == Letters.end() ? Letters.at(0) : *found;
    }
};
