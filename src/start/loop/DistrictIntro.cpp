/*
 * Plays a district's cutscene with the district's name over it. PlayDistrictIntro prepares the
 * cutscene under cover, lifts the cover, and waits until the cutscene is nearly over or the player
 * skips it. The nested scopes then end from the inside out: first the name goes, then the sound
 * and the cover's scope, and only then is the cutscene stopped.
 */
#include "start/loop/DistrictIntro.h"

#include "engine/input/Devices.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/InstancingStage.h"
#include "store/TrackPresenter.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(LocationIntroScreen);

static constexpr double CutToTheCar = 1;  // seconds before the end, so that the cover hides it

LocationIntroScreen& LocationIntroScreen::Instantiate(const std::string& locationName) {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().LocationIntroScreen.Get(),
                                          [&](LocationIntroScreen& screen) {
                                              screen._locationNameText->SetText(Label::Literal(locationName));
                                              screen.PlayIntro();
                                          });
}

Task<> PlayDistrictIntro(Ref<DistrictIntroCutscene> cutscene, Ref<DistrictDefinition> district,
                         std::shared_ptr<const ICarProvider> carProvider, CancelToken ct) {
    // Comes before the cover lifts, so that the pause for collecting garbage is not seen.
    co_await AsyncTaskUtilities::GcAndWaitForStableFrameRate(ct);
    co_await cutscene->PrePlaySetup(carProvider, ct);
    co_await WithScopes([=](this auto, AsyncScopes& scopes) -> Task<> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        const auto sound = SoundController::Instance()->ActivateScope(SoundChannels::Sfx);
        const auto music = TrackPresenter::PresentScope(ct);
        co_await WithScopes([=](this auto, AsyncScopes& name) -> Task<> {
            auto& screen = name.Add(LocationIntroScreen::Instantiate(district->Name.ToString()));
            const auto operation = cutscene->Play(ct);
            // Whatever has not happened by then is not waited for any longer.
            const auto waits = CancelOnDisposeCts::Create(ct);
            // A cutscene of 12 seconds counts as seen once just over 11 have passed.
            const auto isSeen = WaitUntil(
                [=] { return operation.RemainingTime() < CutToTheCar || Devices::WasReleased("<Keyboard>/escape"); },
                waits.Token());
            // Whichever wait loses is cancelled when waits goes out of scope.
            co_await WhenAny(isSeen, screen.OnSkip().Next(waits.Token()));
            // A cancelled wait finishes too, so without this a cancellation would pass for a
            // cutscene that was seen.
            ThrowIfCancelled(ct);
        });
    });
    cutscene->Stop();
}
