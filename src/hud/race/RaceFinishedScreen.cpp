#include "foundation/InstancingStage.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "hud/RaceScreens.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(RaceFinishedScreen);
REGISTER_TYPE(RaceResultsBackdropScreen);

Task<> RaceFinishedScreen::Show() {
    auto& screen = InstancingStage::Instantiate(CommonTemplates::Ui().RaceFinishedScreen.Get());
    const auto ends = DisposeAtEnd(screen);
    co_await UiAnimationUtility::PlaySmoothlyAsync(*screen._introOutroAnim);
}

RaceResultsBackdropScreen& RaceResultsBackdropScreen::Instantiate() {
    return InstancingStage::Instantiate(
        CommonTemplates::Ui().RaceResultsBackdropScreen.Get(), [](RaceResultsBackdropScreen& screen) {
            UiAnimationUtility::QueueIntroAnimation(screen.Owner(), *screen._introAnimation);
        });
}
