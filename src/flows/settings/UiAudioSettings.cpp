/*
 * Ties the volume sliders to the sound controller and, in a second component, plays a sample while
 * a slider is pressed. The music slider also starts or stops the music itself.
 */
#include "flows/settings/UiAudioSettings.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "world/sound/MusicPlayer.h"

REGISTER_TYPE(UiAudioSettings);
REGISTER_TYPE(AudioSettingsPreviewSound);

static void StartOrStopMusic() {
    auto* music = MusicPlayer::Instance();
    if (!music) return;
    if (SoundController::Instance()->MusicVolumeController().Enabled())
        music->StartMusic();
    else
        music->StopMusic();
}

void UiAudioSettings::Awake() {
    auto& sound = *SoundController::Instance();
    Bind(_sfxValueSlider, sound.SfxVolumeController());
    Bind(_uiValueSlider, sound.UiVolumeController());
    Bind(_musicSlider, sound.MusicVolumeController());
    _musicSlider->OnValueChanged().Add(this, [](float) { StartOrStopMusic(); });
}

void UiAudioSettings::Bind(const Ref<QvrValueSlider>& slider, SoundController::VolumeController& volume) {
    if (!slider) return;
    // Set before the handler is added, so that showing the stored volume does not write it back.
    slider->SetValue(volume.BaseUserVolume());
    slider->OnValueChanged().Add(this, [&volume](float value) { volume.SetBaseUserVolume(value); });
}

void AudioSettingsPreviewSound::Awake() {
    _parentSelectable = Owner().GetInParents<Selectable>();
    _previewAudioSource->Volume = 0;
}

void AudioSettingsPreviewSound::Update() {
    const bool isPressed = _parentSelectable->IsPressed();
    float& volume = _previewAudioSource->Volume;
    // Goes a share of the way to the target each frame: at 0.02 s the share is 0.1, so a press
    // takes the volume from 0 to 0.1 and then 0.19, where the sound starts. The clamp keeps a long
    // frame from overshooting.
    volume += ((isPressed ? 1.0f : 0.0f) - volume) * std::clamp(5 * Time::DeltaTime(), 0.0f, 1.0f);
    if (isPressed && volume > 0.1f) {
        if (!_previewAudioSource->IsPlaying()) _previewAudioSource->Play();
    } else if (_previewAudioSource->IsPlaying()) {
        // Release stops the sound at once, while the volume goes on sinking unheard.
        _previewAudioSource->Stop();
    }
}
