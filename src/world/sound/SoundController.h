// The front of the mixer: four channels with the player's volumes, muffling, regions with their own sound, and the
// sounds of the interface.
//
// A channel is silent until somebody activates it. Flows push multipliers as scopes; the newest one counts. Volumes are
// linear in settings and code and become decibels at the mixer alone.
#pragma once
#include "engine/assets/Template.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/Camera.h"
#include "foundation/Scopes.h"
#include "gamedata/storage/LocalJsonStorage.h"

enum class SoundChannels { None = 0, Master = 1, Music = 2, Sfx = 4, Ui = 8, All = -1 };
ENUM_NAMES(SoundChannels, None, Master, Music, Sfx, Ui, All)
constexpr SoundChannels operator|(SoundChannels a, SoundChannels b) { return SoundChannels(int(a) | int(b)); }

class SoundController : public Component {
public:
    struct Settings {
        float MasterVolume = 1;
        float UiVolume = 1;
        float SfxVolume = 1;
        float MusicVolume = 0.85f;
        FIELDS(Settings, MasterVolume, UiVolume, SfxVolume, MusicVolume)
    };

    struct VolumeMultiplier {
        float Multiplier = 1;
    };

    class VolumeController {
    public:
        VolumeController(SoundController& controller, std::string propertyName, float Settings::* userVolume)
            : _controller(controller), _propertyName(std::move(propertyName)), _userVolume(userVolume) {}

        float BaseUserVolume() const;
        void SetBaseUserVolume(float volume);  // saved at once
        bool Enabled() const { return BaseUserVolume() > 0; }
        void SetEnabled(bool isEnabled) { SetBaseUserVolume(isEnabled ? 1 : 0); }
        float Volume() const { return _volume; }  // as heard now
        Scope VolumeMultiplierScope(float multiplier);
        void SyncWithMixer(bool instant);

    private:
        SoundController& _controller;
        std::string _propertyName;  // of the mixer
        float Settings::* _userVolume;
        std::vector<std::shared_ptr<VolumeMultiplier>> _volumeMultipliers;
        float _volume = 0;
    };

    // One for each run of the game. Where something sounds before the set-up, as dialogs of the start do, the first use
    // makes one on the device's own storage; the set-up then gives it the volumes of its storage.
    static void Setup(const LocalJsonStorage& storage);
    static SoundController* Instance();

    Scope ActivateScope(SoundChannels channels) { return MultiplierScope(channels, 1); }
    Scope DeactivateScope(SoundChannels channels) { return MultiplierScope(channels, 0); }
    Scope SetAllVolumeMultipliersScope(float multiplier) { return MultiplierScope(SoundChannels::All, multiplier); }
    Scope MuffleScope();
    void PlayUiSound(AudioClip* clip);
    void SyncSettingsToAudioMixer(bool instant);

    AudioMixer* Mixer() const { return _audioMixer.Get(); }
    VolumeController& MasterVolumeController() { return *_controllers[0]; }
    VolumeController& MusicVolumeController() { return *_controllers[1]; }
    VolumeController& SfxVolumeController() { return *_controllers[2]; }
    VolumeController& UiVolumeController() { return *_controllers[3]; }

    void Update() override;
    FIELDS(SoundController, _audioMixer, _uiMixerGroup, _defaultSnapshot, _muffledSnapshot, _defaultSnapshotNoVolume,
           _volumeAdaptRate, _masterVolumePropertyName, _musicVolumePropertyName, _sfxVolumePropertyName,
           _uiVolumePropertyName)

private:
    void DoSetup(const LocalJsonStorage& storage);
    void ReadSettings(const LocalJsonStorage& storage);
    Scope MultiplierScope(SoundChannels channels, float multiplier);
    void ApplyMuffling();
    void ApplyRegion();
    Task<> SyncWithFollowTransformLastLateUpdate();

    static inline Ref<SoundController> _instance;

    Ref<AudioMixer> _audioMixer;
    std::string _uiMixerGroup;
    std::string _defaultSnapshot, _muffledSnapshot;  // muffling and regions move different parameters
    std::string _defaultSnapshotNoVolume;
    float _volumeAdaptRate = 2;  // the largest change in a second
    std::string _masterVolumePropertyName, _musicVolumePropertyName, _sfxVolumePropertyName, _uiVolumePropertyName;

    std::optional<FileHandle<Settings>> _settingsFile;
    bool _awaitsSetup = false;
    std::vector<std::unique_ptr<VolumeController>> _controllers;
    bool _muffled = false;
    int _muffleRequests = 0;
    Ref<AudioSource> _uiAudioSource;
    std::string _currentVolumeSnapshot;
    Ref<Camera> _followCamera;
};
