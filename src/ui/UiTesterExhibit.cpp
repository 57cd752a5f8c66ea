// The demonstration of the overlays for tools/picture, once its cover has gone.
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/showcase/Showcase.h"

static const bool IsShown = Showcase::Add("overlays", [](this auto, std::string, Pose) -> Task<> {
    InstantiateAsset("ui/demo/UiTester");
    co_await Delay(11, Clock::Unscaled);
});
