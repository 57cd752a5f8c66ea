// What a portal asks a driver who comes near it.
#pragma once
#include "app/navigation/AprilFools.h"
#include "model/player/GameData.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrCurrencyButton.h"

class RacePortalScreen : public AnimatedScreen {
public:
    static RacePortalScreen& Instantiate(const GameData& gameData, const Ref<ContractRace>& contractRace);
    Event<> OnPlayClick;
    virtual const Ref<::ContractRace>& ContractRace() const = 0;
    virtual QvrCurrencyButton& PlayButton() const = 0;
};

class ChallengePortalScreen : public AnimatedScreen {
public:
    static ChallengePortalScreen& Instantiate(const GameData& gameData, const Ref<ContractChallenge>& challenge);
    Event<> OnPlayClick;
    virtual const Ref<::ContractChallenge>& ContractChallenge() const = 0;
};

class AprilFoolsCarEnterPortalScreen : public AnimatedScreen {
public:
    static AprilFoolsCarEnterPortalScreen& Instantiate(const Ref<CarDefinition>& carDefinition);
    Event<AprilFools::DriveMode> OnDriveClicked;
};
