// The volumes. A page need not have all of them.
#pragma once
#include "foundation/Scopes.h"
#include "ui/QvrControls.h"
#include "world/sound/SoundController.h"

class UiAudioSettings final : public Component {
public:
    void Awake() override;
    FIELDS(UiAudioSettings, _uiValueSlider, _sfxValueSlider, _musicSlider)

private:
    void Bind(const Ref<QvrValueSlider>& slider, SoundController::VolumeController& volume);
    Ref<QvrValueSlider> _uiValueSlider, _sfxValueSlider, _musicSlider;
};

// Lets the player hear a channel while its slider is held.
class AudioSettingsPreviewSound final : public Component {
public:
    void Awake() override;
    void Update() override;
    FIELDS(AudioSettingsPreviewSound, _previewAudioSource)

private:
    Ref<AudioSource> _previewAudioSource;
    Ref<Selectable> _parentSelectable;
};
