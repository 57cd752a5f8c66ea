// The screens around an attempt at a challenge.
#pragma once
#include "foundation/DestroyOnDispose.h"
#include "foundation/Seconds.h"
#include "gamedata/activities/ChallengeDefinition.h"
#include "hud/RaceInfoDisplays.h"
#include "model/player/Contract.h"
#include "ui/AnimatedScreen.h"
#include "ui/IntroOutroAnimationState.h"

class ActivityTitle;
class ContractColorSet;
class Label;
class QvrButtonBase;
class QvrCurrencyButton;
class RaceInfoDisplay;
class RaceNotificationDisplay;
class Slider;

// What the player wants after an attempt.
enum class ChallengeAttemptEndAction { None, Retry, Skip };

class ChallengeHudScreen;

// Gathers the settings of a ChallengeHudScreen. Whatever is not set keeps its default: orange, a
// fresh notification controller, and display configs as they are made.
class ChallengeHudScreenBuilder {
public:
    // Has no With method of its own; Create is the place that sets it.
    Ref<ChallengeTypeDefinition> ChallengeType;
    ::ContractColor ContractColor = ::ContractColor::Orange;
    // Made anew for each builder that Create starts, so there is one to follow even if the caller
    // brings none. To send notifications, hand in your own or take this one before instantiating.
    RaceNotifications NotificationController = std::make_shared<RaceNotificationController>();
    RaceInfoDisplayConfig TimeInfoDisplay, DistanceInfoDisplay;

    static ChallengeHudScreenBuilder Create(const Ref<ChallengeTypeDefinition>& challengeType) {
        ChallengeHudScreenBuilder builder;
        builder.ChallengeType = challengeType;
        return builder;
    }
    // The comma assigns first and then yields the builder itself, by reference. A chain that
    // starts at Create works on a temporary, so end it with Instantiate in the same statement or
    // copy the builder. The leading :: is needed because the field hides the type of the same
    // name.
    ChallengeHudScreenBuilder& WithContractColor(::ContractColor color) { return ContractColor = color, *this; }
    ChallengeHudScreenBuilder& WithNotificationController(RaceNotifications controller) {
        return NotificationController = std::move(controller), *this;
    }
    // Takes a function and not a number, since the value goes on changing after the screen is
    // built. Nothing is read from it here.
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
    // The builder's Instantiate has the same name; this is the one that gets at the private Setup.
    static ChallengeHudScreen& Instantiate(const ChallengeHudScreenBuilder& builder);

    Event<>& OnSkip() const;
    Event<>& OnRetry() const;
    // Ends with what the player pressed. Where skipping is not allowed its button is locked.
    Task<ChallengeAttemptEndAction> ShowActionButtons(bool retry, bool skipAllowed, CurrencyBundle cost,
                                                      CancelToken ct);
    FIELDS(ChallengeHudScreen, _activityType, _timeInfoDisplay, _distanceInfoDisplay, _notification, _skipButton,
           _skipLockedButton, _retryButton, _contractColorSet, _showButtonsAnim)

private:
    void Setup(const ChallengeHudScreenBuilder& builder);
    Ref<ActivityTitle> _activityType;
    Ref<RaceInfoDisplay> _timeInfoDisplay, _distanceInfoDisplay;
    Ref<RaceNotificationDisplay> _notification;
    // Two separate buttons, one for skipping and one for the locked case, rather than one button
    // with two states.
    Ref<QvrCurrencyButton> _skipButton, _skipLockedButton;
    Ref<QvrButtonBase> _retryButton;
    Ref<ContractColorSet> _contractColorSet;
    Ref<AnimationSequence> _showButtonsAnim;
};

class ChallengeIntroScreen final : public Component, public IRuntimeDestroyOnDispose {
public:
    // Gives the caller a task and not the screen, unlike ChallengeHudScreen::Instantiate, so there
    // is only its end to wait for.
    static Task<> Show(Ref<ChallengeDefinition> challengeDefinition, ContractColor contractColor);
    FIELDS(ChallengeIntroScreen, _challengeType, _animation, _contractColorSet)

private:
    Ref<ActivityTitle> _challengeType;
    Ref<AnimationSequence> _animation;
    Ref<ContractColorSet> _contractColorSet;
};

// The value against the target, while an attempt goes on; then how it ended.
class AttemptScreen : public AnimatedScreen {
public:
    // Both endings are tasks, so a caller can wait for one before taking the screen away.
    Task<> EndInSuccess();
    Task<> EndInFailure(Ref<ChallengeFailureDefinition> failureDefinition);

    void Update() override;
    FIELDS_OF_DERIVED(AttemptScreen, AnimatedScreen, _value, _targetValue, _failureReason, _wonAnimation,
                      _lostAnimation)

protected:
    // Target and value come as finished text. The derived screens know whether they deal in
    // seconds or points and do the formatting, so this base needs neither.
    void Begin(const std::string& target);
    void ShowValue(const std::string& value);

private:
    // Has to be supplied by each kind of attempt, and is called through this base. It is where a
    // derived screen asks its provider and hands the text to ShowValue.
    virtual void Refresh() = 0;
    // Common part of the two endings, which differ in the animation to play.
    Task<> End(Ref<AnimationSequence> animation);
    Ref<Label> _value, _targetValue, _failureReason;
    Ref<AnimationSequence> _wonAnimation, _lostAnimation;
    bool _ended = false;  // the value stays as it was
};

class SprintTrialAttemptScreen final : public AttemptScreen {
public:
    static SprintTrialAttemptScreen& Instantiate(std::function<Seconds()> timeValueProvider, Seconds targetTime);
    FIELDS_OF_DERIVED(SprintTrialAttemptScreen, AttemptScreen)

private:
    void Refresh() override;
    // Kept as a function because the time runs on; a stored number would be stale by the next
    // frame.
    std::function<Seconds()> _timeValueProvider;
};

class DriftZoneAttemptScreen final : public AttemptScreen {
public:
    // Needs a second provider besides the score, since the score alone does not tell whether a
    // drift is still adding to it.
    static DriftZoneAttemptScreen& Instantiate(std::function<float()> scoreValueProvider,
                                               std::function<bool()> hasPendingValueProvider, float targetScore);
    FIELDS_OF_DERIVED(DriftZoneAttemptScreen, AttemptScreen, _slider, _sheenAnimation, _driftingStateAnimation)

private:
    void Refresh() override;
    std::function<float()> _scoreValueProvider;
    std::function<bool()> _hasPendingValueProvider;  // whether a drift still goes on
    float _targetScore = 0;
    Ref<Slider> _slider;
    Ref<AnimationSequence> _sheenAnimation;
    IntroOutroAnimationState _driftingStateAnimation;
    // Remembers on which side of the target the score was, since a score alone cannot tell
    // crossing the target from staying above it.
    bool _overTarget = false;
};

// Counts the last seconds down.
class TimeoutWarningScreen final : public Component, public IRuntimeDestroyOnDisposeAsync {
public:
    static TimeoutWarningScreen& Instantiate(Seconds remainingTime, Seconds warningTime);
    // Returns a task, so that something can still play before the object goes. The plain
    // IRuntimeDestroyOnDispose of the other screens here leaves no time for that.
    Task<> PreDisposeDestroyAsync() override;
    FIELDS(TimeoutWarningScreen, _timeRemainingText, _lastNumbersColour, _punchAnim, _outroAnim)

private:
    Task<> CountDown(Seconds remainingTime, Seconds warningTime);
    Ref<Label> _timeRemainingText;
    Colour _lastNumbersColour{1};       // of the last three
    Ref<AnimationSequence> _punchAnim;  // for each number
    Ref<AnimationSequence> _outroAnim;
    // The countdown is a task that can still be waiting when disposal begins; this flag is how it
    // can notice.
    bool _isBeingDisposed = false;
};
