// The screens around an attempt at a challenge.
#pragma once
#include "foundation/DestroyOnDispose.h"
#include "foundation/Seconds.h"
#include "gamedata/activities/ChallengeDefinition.h"
#include "hud/RaceInfoDisplays.h"
#include "model/player/Contract.h"
#include "ui/AnimatedScreen.h"

// What the player wants after an attempt.
enum class ChallengeAttemptEndAction { None, Retry, Skip };

class ChallengeHudScreen;

class ChallengeHudScreenBuilder {
public:
    Ref<ChallengeTypeDefinition> ChallengeType;
    ::ContractColor ContractColor = ::ContractColor::Orange;
    RaceNotifications NotificationController = std::make_shared<RaceNotificationController>();
    RaceInfoDisplayConfig TimeInfoDisplay, DistanceInfoDisplay;

    static ChallengeHudScreenBuilder Create(const Ref<ChallengeTypeDefinition>& challengeType) {
        ChallengeHudScreenBuilder builder;
        builder.ChallengeType = challengeType;
        return builder;
    }
    ChallengeHudScreenBuilder& WithContractColor(::ContractColor color) { return ContractColor = color, *this; }
    ChallengeHudScreenBuilder& WithNotificationController(RaceNotifications controller) {
        return NotificationController = std::move(controller), *this;
    }
    ChallengeHudScreenBuilder& WithTimeInfoDisplay(std::function<TimeSpan()> valueProvider) {
        return TimeInfoDisplay = RaceInfoDisplayConfig::OfTime(std::move(valueProvider)), *this;
    }
    ChallengeHudScreenBuilder& WithDistanceInfoDisplay(std::function<float()> distanceProvider) {
        return DistanceInfoDisplay = RaceInfoDisplayConfig::OfDistance(std::move(distanceProvider)), *this;
    }
    ChallengeHudScreen& Instantiate() const;
};

class ChallengeHudScreen final : public Component, public IRuntimeDestroyOnDispose {
public:
    static ChallengeHudScreen& Instantiate(const ChallengeHudScreenBuilder& builder);

    // Ends with what the player pressed. Where skipping is not allowed its button is locked.
    Task<ChallengeAttemptEndAction> ShowActionButtons(bool retry, bool skipAllowed, CurrencyBundle cost,
                                                      CancelToken ct);
    void PreDisposeDestroy() override;
};

class ChallengeIntroScreen {
public:
    static Task<> Show(Ref<ChallengeDefinition> challengeDefinition, ContractColor contractColor);
};

// The value against the target, while an attempt goes on; then how it ended.
class SprintTrialAttemptScreen : public AnimatedScreen {
public:
    static SprintTrialAttemptScreen& Instantiate(std::function<Seconds()> timeValueProvider, Seconds targetTime);
    virtual Task<> EndInSuccess() = 0;
    virtual Task<> EndInFailure(Ref<ChallengeFailureDefinition> failureDefinition) = 0;
};
class DriftZoneAttemptScreen : public AnimatedScreen {
public:
    static DriftZoneAttemptScreen& Instantiate(std::function<float()> scoreValueProvider,
                                               std::function<bool()> hasPendingValueProvider, float targetScore);
    virtual Task<> EndInSuccess() = 0;
    virtual Task<> EndInFailure(Ref<ChallengeFailureDefinition> failureDefinition) = 0;
};

// Counts the last seconds down.
class TimeoutWarningScreen : public AnimatedScreen {
public:
    static TimeoutWarningScreen& Instantiate(Seconds remainingTime, Seconds warningTime);
};
