/*
 * Warns of the end of a time limit by counting down its last seconds. The number stays hidden
 * until the warning time is reached, then is set once a second with a punch, until it would fall
 * below one or disposal begins.
 */
#include "engine/core/Waits.h"
#include "engine/ui/Label.h"
#include "foundation/InstancingStage.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "hud/ChallengeScreens.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(TimeoutWarningScreen);

TimeoutWarningScreen& TimeoutWarningScreen::Instantiate(Seconds remainingTime, Seconds warningTime) {
    return InstancingStage::InstantiateUi(
        CommonTemplates::Ui().TimeoutWarningScreen.Get(),
        [&](TimeoutWarningScreen& screen) { screen.CountDown(remainingTime, warningTime).Forget(); });
}

Task<> TimeoutWarningScreen::CountDown(Seconds remainingTime, Seconds warningTime) {
    const auto ct = DestroyToken();
    // 30 seconds left with a warning at 10 wait 20; with 5 left the difference is -5, so it starts
    // at once from 5.
    const Seconds wait = std::max(0.0f, float(remainingTime - warningTime));
    {
        const RuntimeDisableSceneObjectScope hidden(*_timeRemainingText);
        if (wait > 0) co_await Delay(wait, Clock::Scaled, ct);
    }
    for (Seconds left = remainingTime - wait; !_isBeingDisposed; left -= 1) {
        const int shown = int(std::nearbyint(float(left)));  // halves to the even number
        if (shown < 1) break;
        _timeRemainingText->SetText(std::to_string(shown));
        if (shown <= 3) _timeRemainingText->SetColour(_lastNumbersColour);
        _punchAnim->Play();
        co_await Delay(1, Clock::Scaled, ct);
    }
}

Task<> TimeoutWarningScreen::PreDisposeDestroyAsync() {
    // Ends the loop at its next check, so no new number pops up during the outro.
    _isBeingDisposed = true;
    return UiAnimationUtility::PlaySmoothlyAsync(*_outroAnim);
}
