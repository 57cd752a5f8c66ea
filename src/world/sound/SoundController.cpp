/*
 * Brings the player's volumes, pushed multipliers, muffling and regions together in one mixer.
 * Setup makes the single instance and its four channels, then reads the settings, which already
 * needs the channels. From then on Update chooses snapshots and moves each volume towards its
 * target, while an endless task ties the listener to the camera. The scopes it hands out hold a
 * Ref to the controller and do nothing once that is gone.
 */
#include "world/sound/SoundController.h"

#include "engine/assets/Template.h"
#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "foundation/MathUtility.h"
#include "world/sound/QvrSnapshotVolume.h"

REGISTER_TYPE(SoundController);

// ------------------------------------------------------------------------------------------------------------ channels

float SoundController::VolumeController::BaseUserVolume() const { return _controller._settingsFile->Data.*_userVolume; }

void SoundController::VolumeController::SetBaseUserVolume(float volume) {
    _controller._settingsFile->Data.*_userVolume = volume;
    _controller._settingsFile->TrySave();
    _controller.SyncSettingsToAudioMixer(false);
}

Scope SoundController::VolumeController::VolumeMultiplierScope(float multiplier) {
    // Each scope has an entry of its own, found again by its pointer, so two scopes with the same
    // multiplier stay apart.
    const auto entry = std::make_shared<VolumeMultiplier>(VolumeMultiplier{multiplier});
    _volumeMultipliers.push_back(entry);
    SyncWithMixer(false);
    return Scope([this, entry, alive = Ref<SoundController>(&_controller)] {
        // A scope may outlive the controller, and with it the channel that this points to.
        if (!alive) return;
        std::erase(_volumeMultipliers, entry);
        SyncWithMixer(false);
    });
}

void SoundController::VolumeController::SyncWithMixer(bool instant) {
    // The newest entry counts alone, nothing is multiplied up: after 1 and then 0 the channel is
    // silent, and stays so if the 1 ends first.
    const float multiplier = _volumeMultipliers.empty() ? 0 : _volumeMultipliers.back()->Multiplier;
    const float target = multiplier * BaseUserVolume();
    const float step = _controller._volumeAdaptRate * Time::UnscaledDeltaTime();
    // At a rate of 2, the way from 0 to 0.85 takes 0.425 seconds.
    _volume = instant ? target : MathUtility::MoveTowards(_volume, target, step);
    if (_controller._audioMixer) _controller._audioMixer->SetFloat(_propertyName, MathUtility::VolumeToDb(_volume));
}

// ------------------------------------------------------------------------------------------------------------ instance

void SoundController::Setup(const LocalJsonStorage& storage) {
    if (_instance) {
        // The flag falls at the first call, so later ones change nothing, whatever storage they
        // bring.
        if (std::exchange(_instance->_awaitsSetup, false)) _instance->ReadSettings(storage);
        return;
    }
    _instance = &InstantiateAsset<SoundController>("sounds/SoundController");
    _instance->Owner().KeepAcrossScenes();
    _instance->DoSetup(storage);
}

SoundController* SoundController::Instance() {
    if (!_instance && App::IsPlaying()) {
        Setup(LocalJsonStorage::GetRootStorage());
        _instance->_awaitsSetup = true;
    }
    return _instance.Get();
}

void SoundController::ReadSettings(const LocalJsonStorage& storage) {
    _settingsFile = storage.LoadOrCreate<Settings>("SoundSettings");
    SyncSettingsToAudioMixer(true);
}

void SoundController::DoSetup(const LocalJsonStorage& storage) {
    const auto add = [this](const std::string& property, float Settings::* volume) {
        _controllers.push_back(std::make_unique<VolumeController>(*this, property, volume));
    };
    // The order is fixed: the accessors use the indices 0 to 3, and MultiplierScope matches index
    // i with bit i of SoundChannels. Sfx is 4, or 1 << 2, and so has to come third.
    add(_masterVolumePropertyName, &Settings::MasterVolume);
    add(_musicVolumePropertyName, &Settings::MusicVolume);
    add(_sfxVolumePropertyName, &Settings::SfxVolume);
    add(_uiVolumePropertyName, &Settings::UiVolume);
    ReadSettings(storage);
    SyncWithFollowTransformLastLateUpdate().Forget();
}

void SoundController::SyncSettingsToAudioMixer(bool instant) {
    for (const auto index : {0, 1, 2, 3}) _controllers[std::size_t(index)]->SyncWithMixer(instant);
}

// -------------------------------------------------------------------------------------------------------------- scopes

Scope SoundController::MultiplierScope(SoundChannels channels, float multiplier) {
    std::vector<Scope> scopes;
    for (std::size_t i = 0; i < _controllers.size(); ++i)
        if (int(channels) & 1 << i) scopes.push_back(_controllers[i]->VolumeMultiplierScope(multiplier));
    SyncSettingsToAudioMixer(false);
    return Scope([alive = Ref<SoundController>(this), scopes = std::move(scopes)]() mutable {
        // Ended before the sync below, so that it no longer sees their multipliers.
        for (auto& scope : scopes) scope.Dispose();
        if (alive) alive->SyncSettingsToAudioMixer(false);
    });
}

Scope SoundController::MuffleScope() {
    // Counted, so that muffling lasts until the last of several overlapping scopes ends.
    ++_muffleRequests;
    return Scope([alive = Ref<SoundController>(this)] {
        if (alive) --alive->_muffleRequests;
    });
}

void SoundController::PlayUiSound(AudioClip* clip) {
    if (!clip) return;
    if (!_uiAudioSource) {
        auto& source = Owner().AddComponent<AudioSource>();
        source.Mixer = _audioMixer;
        source.Group = _uiMixerGroup;
        _uiAudioSource = &source;
    }
    _uiAudioSource->PlayOneShot(clip);
}

// --------------------------------------------------------------------------------------------------------------- frame

void SoundController::Update() {
    if (!_settingsFile || !_audioMixer) return;
    ApplyMuffling();
    ApplyRegion();
    SyncSettingsToAudioMixer(false);
}

void SoundController::ApplyMuffling() {
    // Goes on only when the state changes; otherwise each frame would start the transition anew.
    if (_muffled == (_muffleRequests > 0)) return;
    _muffled = !_muffled;
    _audioMixer->TransitionTo(_muffled ? _muffledSnapshot : _defaultSnapshot, 1);
}

void SoundController::ApplyRegion() {
    const QvrSnapshotVolume* region = nullptr;
    for (const auto* volume : QvrSnapshotVolume::Active())
        if (volume->ContainsPoint(Owner().Position())) region = volume;
    const std::string& wanted = region ? region->Snapshot : _defaultSnapshotNoVolume;
    // Compared by name, so passing between two regions with the same snapshot starts no
    // transition.
    if (wanted == _currentVolumeSnapshot) return;
    _currentVolumeSnapshot = wanted;
    _audioMixer->TransitionTo(wanted, region ? region->TransitionTime : 1);
}

Task<> SoundController::SyncWithFollowTransformLastLateUpdate() {
    const auto token = DestroyToken();
    while (App::IsPlaying()) {
        // Each round waits first, so the continue below cannot spin within one frame.
        co_await EndOfFrame(token);
        if (!_followCamera || !_followCamera->IsActiveAndEnabled()) _followCamera = Camera::Main();
        if (!_followCamera) continue;
        const Pose pose = _followCamera->Owner().WorldPose();
        // ApplyRegion tests this position, so regions follow the camera.
        Owner().SetPose(pose);
        AudioSource::SetListener(pose);
    }
}
