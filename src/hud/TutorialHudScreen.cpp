/*
 * Makes the two lesson screens from their templates and connects them. The HUD passes its displays
 * their configs and providers once; afterwards Update asks just for the tracking problem. A click
 * on the skip button starts Ask, which holds the brake, asks for confirmation and raises OnSkip if
 * the player agrees.
 */
#include "hud/TutorialHudScreen.h"

#include "foundation/InstancingStage.h"
#include "hud/widgets/RaceInfoDisplay.h"
#include "hud/widgets/RaceNotificationDisplay.h"
#include "hud/widgets/TrackingProblemDisplay.h"
#include "shell/UiHelper.h"
#include "ui/CommonTemplates.h"
#include "ui/QvrButton.h"

REGISTER_TYPE(TutorialHudScreen);
REGISTER_TYPE(TutorialSkipScreen);

TutorialHudScreen& TutorialHudScreenBuilder::Instantiate() const { return TutorialHudScreen::Instantiate(*this); }

TutorialHudScreen& TutorialHudScreen::Instantiate(const TutorialHudScreenBuilder& builder) {
    return InstancingStage::Instantiate(CommonTemplates::Ui().TutorialHudScreen.Get(), [&](TutorialHudScreen& screen) {
        screen._trackingProblemValueProvider = builder.TrackingProblemValueProvider;
        screen._trackingProblemDisplay->PointAlong(builder.WayBackProvider);
        screen._timeInfoDisplay->Setup(builder.TimeInfoDisplay);
        screen._distanceInfoDisplay->Setup(builder.DistanceInfoDisplay);
        screen._notification->Follow(builder.NotificationController);
    });
}

void TutorialHudScreen::Update() {
    // The provider is empty in lessons that set no tracking display, and calling an empty function
    // would throw.
    if (_trackingProblemValueProvider) _trackingProblemDisplay->SetTrackingProblem(_trackingProblemValueProvider());
}

TutorialSkipScreen& TutorialSkipScreen::Instantiate(const Ref<CarManager>& carManager) {
    return InstancingStage::Instantiate(
        CommonTemplates::Ui().TutorialSkipScreen.Get(), [&](TutorialSkipScreen& screen) {
            screen._skipButton->OnClick().Add(&screen, [&screen, carManager] { screen.Ask(carManager).Forget(); });
        });
}

Task<> TutorialSkipScreen::Ask(Ref<CarManager> carManager) {
    // Lives in the coroutine, so the brake is held while the question is open and released
    // whichever way it ends.
    const auto brake = carManager->HoldBrake();
    if (co_await UiHelper::RequestConfirmation({.Body = TextOf(_confirmationBody), .Ok = _skipButton->Text()},
                                               UiHelper::Safe::Cancel, DestroyToken()))
        OnSkip();
}
