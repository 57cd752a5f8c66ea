// The start of the game for tools/picture, while it downloads: "startup".
#include "app/EnvironmentSetupBackgroundScreen.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/showcase/Showcase.h"
#include "ui/CommonTemplates.h"
#include "ui/DownloadScreen.h"

static const bool IsStartShown = Showcase::Add("startup", [](this auto, std::string, Pose) -> Task<> {
    auto& background =
        InstantiateAsset<EnvironmentSetupBackgroundScreen>(Assets::LoadNow<Template>("ui/app/StartupBackground"));
    background.PlayLogoSequence();
    co_await WaitWhile([&] { return background.IsLogosBeingShown(); });
    background.FadeOutOverlays();
    DownloadScreenBuilder::Create(
        *Assets::LoadNow<Template>("ui/overlays/DownloadScreen").Root().GetComponent<DownloadScreen>())
        .WithInitialProgress({Percent::FromZeroToOneHundred(20), 186 << 20, 412 << 20})
        .Instantiate();
    co_await DelayFrames(60);
});
