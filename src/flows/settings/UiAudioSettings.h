// The volumes. A page need not have all of them.
#pragma once
#include "store/TrackPresenter.h"
#include "ui/QvrControls.h"
#include "world/sound/SoundController.h"

class UiAudioSettings final : public Component {
public:
    void Awake() override;
    void OnEnable() override { _suppressMusicPresenterOnAudioPage = TrackPresenter::SuppressScope(); }
    void OnDisable() override { _suppressMusicPresenterOnAudioPage.Dispose(); }
    FIELDS(UiAudioSettings, _uiValueSlider, _sfxValueSlider, _musicSlider)

private:
    void Bind(const Ref<QvrValueSlider>& slider, SoundController::VolumeController& volume);
    Ref<QvrValueSlider> _uiValueSlider, _sfxValueSlider, _musicSlider;
    Scope _suppressMusicPresenterOnAudioPage;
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
