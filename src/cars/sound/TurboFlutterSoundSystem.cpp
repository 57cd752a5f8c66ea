#include "cars/sound/TurboFlutterSoundSystem.h"

#include <algorithm>

#include "cars/CarDriver.h"
#include "cars/sound/ByIntensity.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"
#include "foundation/MathUtility.h"
#include "gamedata/carbuild/CarBuild.h"

REGISTER_TYPE(TurboFlutterSoundSystem);

namespace {
constexpr std::size_t PoolSize = 12;
constexpr double Tick = 0.005;
}  // namespace

void TurboFlutterSoundSystem::SetCarBuild(const CarBuild& carBuild) {
    const bool hasTurbo = std::ranges::any_of(carBuild.InstalledUpgradeDefinitions, [](const auto& upgrade) {
        return upgrade && (upgrade->EnabledNonGameplayEffects() & UpgradeNonGameplayEffect::Turbo) !=
                              UpgradeNonGameplayEffect::None;
    });
    if (!hasTurbo || !DynamicFlutterSounds || !FlutterSound) return;
    while (_pool.size() + _activeSources.size() < PoolSize) {
        auto& source = Instantiate(*FlutterSound, FlutterSound->Owner().Parent());
        source.Owner().SetActive(false);
        _pool.push_back(&source);
    }
}

void TurboFlutterSoundSystem::SetCarDriver(const std::shared_ptr<CarDriver>& carDriver) {
    _lowQuality = !carDriver || !carDriver->IsLocalPlayer;
}

void TurboFlutterSoundSystem::LateUpdate() {
    const float dt = Time::DeltaTime();
    if (Releasing && _intensity <= 0) Releasing = false;
    if (!BuildIntensity) _buildIntensityStartTime = Time::Now();
    const bool isBuilding =
        !Releasing && BuildIntensity && Time::Now() > _buildIntensityStartTime + BuildIntensityDelay;
    if (isBuilding) {
        _intensity = MathUtility::MoveTowards(_intensity, MaxIntensity.Value0To1(), IntensityBuildRate * dt);
        _virtualDpsTime = AudioOutput::Time();
    } else if (!_lowQuality && DynamicFlutterSounds) {
        Flutter();
    } else if (_intensity > 0) {
        if (auto* flutter = ByIntensity(_bakedTurboFlutterByIntensity, _intensity)) flutter->TriggerSound();
        _intensity = 0;
    }
    ReturnSilentSources();
    Spool(isBuilding);
}

void TurboFlutterSoundSystem::Flutter() {
    const double now = AudioOutput::Time();
    // After a long silence there is nothing to catch up with.
    if (_intensity <= 0) _virtualDpsTime = std::max(_virtualDpsTime, now - Tick);
    while (_virtualDpsTime < now) {
        _virtualDpsTime += Tick;
        _intensity =
            MathUtility::MoveTowards(_intensity, 0, IntensityDecayOverIntensity.Evaluate(_intensity) * float(Tick));
        if (_intensity > 0 && _virtualDpsTime - _lastFlutterTrigger > FlutterRateOverIntensity.Evaluate(_intensity))
            PuffAt(_lastFlutterTrigger = _virtualDpsTime);
    }
}

void TurboFlutterSoundSystem::PuffAt(double audioTime) {
    if (!FlutterSound) return;
    if (_pool.empty()) _pool.push_back(&Instantiate(*FlutterSound, FlutterSound->Owner().Parent()));
    const auto source = _pool.back();
    _pool.pop_back();
    _activeSources.push_back(source);
    source->Owner().SetActive(true);
    source->Owner().SetPosition(Owner().Position());
    source->Pitch = FlutterPitchOverIntensity.Evaluate(_intensity) + Random::Range(-PitchNoise, PitchNoise);
    source->Volume = FlutterVolumeOverIntensity.Evaluate(_intensity) + Random::Range(-VolumeNoise, VolumeNoise);
    source->PlayAt(audioTime);
}

void TurboFlutterSoundSystem::ReturnSilentSources() {
    for (auto i = _activeSources.size(); i-- > 0;) {
        const auto source = _activeSources[i];
        if (source->IsPlaying()) continue;
        source->Owner().SetActive(false);
        _pool.push_back(source);
        _activeSources.erase(_activeSources.begin() + std::ptrdiff_t(i));
    }
}

void TurboFlutterSoundSystem::Spool(bool isBuilding) {
    if (!_turboSpool) return;
    if (_lowQuality) {
        if (_turboSpool->IsPlaying()) _turboSpool->Stop();
        return;
    }
    const float step = _turboSpoolAdaptRate * Time::DeltaTime();
    const float volume = MathUtility::Lerp(_turboSpoolMinVolume, _turboSpoolMaxVolume, _intensity) *
                         (isBuilding ? _turboSpoolBuildingVolumeMultiplier : _turboSpoolReleasingVolumeMultiplier) *
                         _turboSpoolVolumeRamp.Evaluate(_intensity);
    const float pitch = MathUtility::Lerp(_turboSpoolMinPitch, _turboSpoolMaxPitch, _intensity) *
                        (isBuilding ? _turboSpoolBuildingPitchMultiplier : _turboSpoolReleasingPitchMultiplier);
    _turboSpool->Volume = MathUtility::MoveTowards(_turboSpool->Volume, volume, step);
    _turboSpool->Pitch = MathUtility::MoveTowards(_turboSpool->Pitch, pitch, step);
    if (_turboSpool->Volume > 0 && !_turboSpool->IsPlaying())
        _turboSpool->Play();
    else if (_turboSpool->Volume <= 0 && _turboSpool->IsPlaying())
        _turboSpool->Stop();
}
