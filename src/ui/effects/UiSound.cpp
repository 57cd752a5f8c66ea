#include "ui/effects/UiSound.h"

#include "engine/assets/HeldAsset.h"
#include "engine/controls/Selectable.h"
#include "engine/core/PerRun.h"
#include "ui/QvrToggle.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(ClickSound);
REGISTER_TYPE(EntranceSound);

// There are few of them, and each is heard again and again.
static void Play(const AssetReference<AudioClip>& clip) {
    static PerRun<std::map<std::string, HeldAsset<AudioClip>>> played;
    if (!clip.IsSet() || !SoundController::Instance()) return;
    auto& held = (*played)[clip.Key];
    held.Set(clip);
    SoundController::Instance()->PlayUiSound(held.Get());
}

void ClickSound::OnPointerClick(PointerEvent& pointer) {
    const auto* control = Owner().GetComponent<Selectable>();
    if (pointer.dragging || (control && !control->IsInteractable())) return;
    const auto* toggle = Owner().GetComponent<QvrToggle>();
    Play(toggle && !toggle->GetState() && ClipWhenOff.IsSet() ? ClipWhenOff : Clip);
}

void EntranceSound::Start() { Play(Clip); }
