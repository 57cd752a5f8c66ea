/*
 * Shows time, distance and messages of a challenge, and offers retry or skip when asked to. Setup
 * hides the buttons and feeds the displays; ShowActionButtons then reveals what is allowed and
 * waits for a click, for three seconds to pass or for a cancel. A separate intro names the
 * challenge, plays its animation and goes.
 */
#include "contracts/ContractColorSet.h"
#include "engine/core/Waits.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/InstancingStage.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "hud/ChallengeScreens.h"
#include "hud/widgets/ActivityTitle.h"
#include "hud/widgets/RaceInfoDisplay.h"
#include "hud/widgets/RaceNotificationDisplay.h"
#include "ui/CommonTemplates.h"
#include "ui/QvrCurrencyButton.h"

REGISTER_TYPE(ChallengeHudScreen);
REGISTER_TYPE(ChallengeIntroScreen);

ChallengeHudScreen& ChallengeHudScreenBuilder::Instantiate() const { return ChallengeHudScreen::Instantiate(*this); }

ChallengeHudScreen& ChallengeHudScreen::Instantiate(const ChallengeHudScreenBuilder& builder) {
    return InstancingStage::Instantiate(CommonTemplates::Ui().ChallengeHudScreen.Get(),
                                        [&](ChallengeHudScreen& screen) { screen.Setup(builder); });
}

void ChallengeHudScreen::Setup(const ChallengeHudScreenBuilder& builder) {
    _retryButton->Owner().SetActive(false);
    _skipButton->Owner().SetActive(false);
    _skipLockedButton->Owner().SetActive(false);
    _activityType->Setup(*builder.ChallengeType);
    _timeInfoDisplay->Setup(builder.TimeInfoDisplay);
    _distanceInfoDisplay->Setup(builder.DistanceInfoDisplay);
    _contractColorSet->Apply(builder.ContractColor);
    _notification->Follow(builder.NotificationController);
}

Event<>& ChallengeHudScreen::OnSkip() const { return _skipButton->Button->OnClick(); }
Event<>& ChallengeHudScreen::OnRetry() const { return _retryButton->OnClick(); }

Task<ChallengeAttemptEndAction> ChallengeHudScreen::ShowActionButtons(bool retry, bool skipAllowed, CurrencyBundle cost,
                                                                      CancelToken ct) {
    _retryButton->Owner().SetActive(retry);
    _skipButton->Owner().SetActive(skipAllowed);
    _skipLockedButton->Owner().SetActive(!skipAllowed);
    _skipButton->CurrencyDisplay->SetCurrencyBundle(cost);
    // The locked button is switched on by now, but it offers nothing to wait for.
    if (!retry && !skipAllowed) co_return ChallengeAttemptEndAction::None;

    _showButtonsAnim->Play();
    // Cancels the waits that lost when the coroutine leaves, so no listener stays on the other
    // button.
    auto waits = CancelOnDisposeCts::Create(ct);
    const auto chosen = co_await WhenAny(OnSkip().Next(waits.Token()), OnRetry().Next(waits.Token()),
                                         Delay(3, Clock::Unscaled, waits.Token()));
    // A cancel of ct reaches the waits too, so chosen may not be a real choice. This has to throw
    // before it is used as an index.
    ThrowIfCancelled(ct);
    using enum ChallengeAttemptEndAction;
    // In the order of the WhenAny arguments: 0 is the skip click, 1 the retry click, 2 the time
    // running out. Change one and the other must follow.
    co_return std::array{Skip, Retry, None}[chosen];
}

Task<> ChallengeIntroScreen::Show(Ref<ChallengeDefinition> challengeDefinition, ContractColor contractColor) {
    auto& screen =
        InstancingStage::Instantiate(CommonTemplates::Ui().ChallengeIntroScreen.Get(), [&](ChallengeIntroScreen& copy) {
            copy._challengeType->Setup(*challengeDefinition->ChallengeType());
            copy._contractColorSet->Apply(contractColor);
        });
    // Removes the screen even if the animation ends with an exception.
    const auto ends = DisposeAtEnd(screen);
    co_await UiAnimationUtility::PlaySmoothlyAsync(*screen._animation);
}
