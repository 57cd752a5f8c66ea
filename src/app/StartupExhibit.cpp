// The start of the game for tools/picture, while it downloads: "startup"; and "ontheway" to another place.
#include "app/EnvironmentSetupBackgroundScreen.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/showcase/Showcase.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/DownloadScreen.h"
#include "ui/LoadingIndicator.h"

// The picture is registered as a side effect of initialising this static. The lambda takes itself
// by value, so the coroutine owns its closure.
static const bool IsStartShown = Showcase::Add("startup", [](this auto, std::string, Pose) -> Task<> {
    auto& background =
        InstantiateAsset<EnvironmentSetupBackgroundScreen>(Assets::LoadNow<Template>("ui/app/StartupBackground"));
    background.PlayLogoSequence();
    // The overlays must not fade before the logos are through, so this waits for the sequence to
    // end.
    co_await WaitWhile([&] { return background.IsLogosBeingShown(); });
    background.FadeOutOverlays();
    // A shift by 20 multiplies by 1,048,576, so 186 << 20 is 195,035,136; both amounts still fit
    // an int.
    DownloadScreenBuilder::Create(
        *Assets::LoadNow<Template>("ui/overlays/DownloadScreen").Root().GetComponent<DownloadScreen>())
        .WithInitialProgress({Percent::FromZeroToOneHundred(20), 186 << 20, 412 << 20})
        .Instantiate();
    co_await DelayFrames(60);
});

static const bool IsWayShown = Showcase::Add("ontheway", [](this auto, std::string, Pose) -> Task<> {
    BlackoutScreen::Instance();
    // Release keeps the temporary scope from ending the display at the end of this statement.
    LoadingIndicator::Instance()->ShowScope("On the way to Brinehook").Release();
    InstantiateAsset("ui/app/OnTheWay");
    // The unscaled clock runs on even while game time is slowed or stopped.
    co_await Delay(1.5, Clock::Unscaled);
});
