/*
 * Provides the announcement at the end of a race and the backdrop behind the results. The
 * announcement owns itself: Show waits for its animation and then disposes it. The backdrop is
 * handed to the caller after its intro has been queued.
 */
#include "engine/audio/AudioClip.h"
#include "foundation/InstancingStage.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "hud/RaceScreens.h"
#include "ui/CommonTemplates.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(RaceFinishedScreen);
REGISTER_TYPE(RaceResultsBackdropScreen);

Task<> RaceFinishedScreen::Show(bool hasGivenUp) {
    auto& screen = InstancingStage::Instantiate(CommonTemplates::Ui().RaceFinishedScreen.Get());
    // Disposes the screen when the coroutine ends, even if the animation throws.
    const auto ends = DisposeAtEnd(screen);
    if (!hasGivenUp) SoundController::Instance()->PlayUiSound(screen._arrivalSound.Get());
    co_await UiAnimationUtility::PlaySmoothlyAsync(*screen._introOutroAnim);
}

RaceResultsBackdropScreen& RaceResultsBackdropScreen::Instantiate() {
    return InstancingStage::Instantiate(
        CommonTemplates::Ui().RaceResultsBackdropScreen.Get(), [](RaceResultsBackdropScreen& screen) {
            UiAnimationUtility::QueueIntroAnimation(screen.Owner(), *screen._introAnimation);
        });
}
