/*
 * Shows an attempt's running value beside its target, either a time or a score. Both screens store
 * their providers while being instantiated and then call Begin, which writes the target and plays
 * the intro. From there the shared Update calls the screen's own Refresh in every frame, until
 * EndInSuccess or EndInFailure freezes the values and plays the matching animation.
 */
#include "engine/controls/Slider.h"
#include "engine/ui/Label.h"
#include "foundation/InstancingStage.h"
#include "foundation/StringUtility.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "hud/ChallengeScreens.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(SprintTrialAttemptScreen);
REGISTER_TYPE(DriftZoneAttemptScreen);

static std::string Digital(Seconds time) { return StringUtility::TimeSpanToDigitalString(time, false, true); }
static std::string Points(float score) { return Culture::Current().FormatNumber(score, "N0"); }

// ----------------------------------------------------------------------------------------------------------------- all

void AttemptScreen::Begin(const std::string& target) {
    _targetValue->SetText(target);
    PlayIntro();
    // Writes the first values at once instead of a frame later. It calls Refresh, so the providers
    // must be set before Begin.
    Update();
}

void AttemptScreen::Update() {
    if (!_ended) Refresh();
}
void AttemptScreen::ShowValue(const std::string& value) { _value->SetText(value); }

Task<> AttemptScreen::EndInSuccess() { return End(_wonAnimation); }
Task<> AttemptScreen::EndInFailure(Ref<ChallengeFailureDefinition> failureDefinition) {
    _failureReason->SetText(TextOf(failureDefinition->FailureText));
    return End(_lostAnimation);
}

Task<> AttemptScreen::End(Ref<AnimationSequence> animation) {
    // The final values are taken before _ended stops all refreshing; in the other order the screen
    // could freeze on older ones. This is no coroutine, so both happen at the call, even if the
    // task is awaited later.
    Update();
    _ended = true;
    return UiAnimationUtility::PlaySmoothlyAsync(*animation, DestroyToken());
}

// -------------------------------------------------------------------------------------------------------- against time

SprintTrialAttemptScreen& SprintTrialAttemptScreen::Instantiate(std::function<Seconds()> timeValueProvider,
                                                                Seconds targetTime) {
    return InstancingStage::Instantiate(CommonTemplates::Ui().SprintTrialAttemptScreen.Get(),
                                        [&](SprintTrialAttemptScreen& screen) {
                                            screen._timeValueProvider = std::move(timeValueProvider);
                                            screen.Begin(Digital(targetTime));
                                        });
}

void SprintTrialAttemptScreen::Refresh() { ShowValue(Digital(_timeValueProvider())); }

// ---------------------------------------------------------------------------------------------------------- for points

DriftZoneAttemptScreen& DriftZoneAttemptScreen::Instantiate(std::function<float()> scoreValueProvider,
                                                            std::function<bool()> hasPendingValueProvider,
                                                            float targetScore) {
    return InstancingStage::Instantiate(CommonTemplates::Ui().DriftZoneAttemptScreen.Get(),
                                        [&](DriftZoneAttemptScreen& screen) {
                                            screen._scoreValueProvider = std::move(scoreValueProvider);
                                            screen._hasPendingValueProvider = std::move(hasPendingValueProvider);
                                            screen._targetScore = targetScore;
                                            screen._driftingStateAnimation.InitToState(false);
                                            // Comes last because Begin refreshes at once, using
                                            // both providers and dividing by _targetScore.
                                            screen.Begin(Points(targetScore));
                                        });
}

void DriftZoneAttemptScreen::Refresh() {
    _driftingStateAnimation.SetState(_hasPendingValueProvider());
    const float score = _scoreValueProvider();
    ShowValue(Points(score));
    // 750 points of 1000 give 0.75, and the share passes 1 above the target. The target must not
    // be zero.
    _slider->SetValue(score / _targetScore);
    const bool isOver = score > _targetScore;
    // Plays on the step over the target, not in each frame above it. With 1000 as target, exactly
    // 1000 is not over yet; falling back to it and rising again plays once more.
    if (isOver && !_overTarget) _sheenAnimation->Play();
    _overTarget = isOver;
}
