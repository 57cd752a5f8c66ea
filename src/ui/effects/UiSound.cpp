/*
 * Leads clicks, the start of a view, cues and slider steps to one Play function, which holds each
 * clip under its key and gives it to the sound controller. SliderSound goes through CueSound's
 * Play, so its ticks keep the same pause.
 */
#include "ui/effects/UiSound.h"

#include "engine/assets/Assets.h"
#include "engine/controls/Slider.h"
#include "engine/core/PerRun.h"
#include "engine/core/Time.h"
#include "ui/QvrToggle.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(ClickSound);
REGISTER_TYPE(EntranceSound);
REGISTER_TYPE(CueSound);
REGISTER_TYPE(SliderSound);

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
    if (pointer.dragging) return;
    if (control && !control->Interactable()) return Play(ClipWhenRefused);
    if (control && !control->IsInteractable()) return;  // its view is leaving
    const auto* toggle = Owner().GetComponent<QvrToggle>();
    // A toggle without a clip of its own for off sounds the same both ways.
    Play(toggle && !toggle->GetState() && ClipWhenOff.IsSet() ? ClipWhenOff : Clip);
}

void EntranceSound::Start() { Play(Clip); }

void CueSound::Play() {
    if (Time::UnscaledNow() < _silentUntil) return;
    // A call within these 0.05 seconds is dropped, not put off.
    _silentUntil = Time::UnscaledNow() + 0.05;
    ::Play(Clip);
}

void SliderSound::Awake() {
    const Ref slider = Owner().GetComponent<Slider>();
    // Twenty steps over the whole length: 0.52 rounds to step 10 and 0.53 to step 11.
    const auto step = [slider] { return int(std::lround(slider->NormalisedValue() * 20)); };
    _step = step();
    slider->OnValueChanged.Add(this, [this, slider, step](float) {
        if (std::exchange(_step, step()) != _step && (slider->IsPressed() || slider->HasFocus())) Play();
    });
}
