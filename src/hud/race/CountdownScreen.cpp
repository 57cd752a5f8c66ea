#include "engine/audio/AudioClip.h"
#include "engine/core/Waits.h"
#include "foundation/InstancingStage.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "hud/RaceScreens.h"
#include "ui/CommonTemplates.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(CountdownScreen);

// The music holds its breath before a start, and leaves the first seconds after it to the engines.
static Task<> HoldAtStart([[maybe_unused]] Scope hush) { co_await Delay(2.5); }

// The race begins when this ends, whatever becomes of the screen.
Task<> CountdownScreen::Show() {
    auto hush = SoundController::Instance()->MusicVolumeController().VolumeMultiplierScope(0.3f);
    const Ref screen = &InstancingStage::Instantiate(CommonTemplates::Ui().CountdownScreen.Get(),
                                                     [](CountdownScreen& copy) { copy.SwitchLights(false); });
    co_await Delay(1);
    SoundController::Instance()->PlayUiSound(screen ? screen->_countdownSound.Get() : nullptr);
    for (std::size_t i = 0; i < 3; ++i) {
        if (screen && i < screen->_lights.size()) screen->_lights[i]->SetActive(true);
        co_await Delay(1);
    }
    HoldAtStart(std::move(hush)).Forget();
    if (screen) screen->Leave().Forget();
}

void CountdownScreen::SwitchLights(bool on) const {
    for (const auto& light : _lights) light->SetActive(on);
}

Task<> CountdownScreen::Leave() {
    SwitchLights(false);
    co_await UiAnimationUtility::PlaySmoothlyAsync(*_outro, DestroyToken());
    if (IsAlive()) Destroy(&Owner());
}
