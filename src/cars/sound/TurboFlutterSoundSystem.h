// A turbo that spools up under load and lets go of its pressure as a flutter: single puffs, each at its exact time.
#pragma once
#include "cars/CarReceivers.h"
#include "cars/sound/AudioSourceRandomizer.h"
#include "foundation/Percent.h"
#include "foundation/RangeCurve.h"

class TurboFlutterSoundSystem final : public Component, public ICarBuildReceiver, public ICarDriverReceiver {
public:
    bool BuildIntensity = false;
    bool Releasing = false;
    Percent MaxIntensity = Percent::OneHundred;

    void Release() { Releasing = true; }
    void SetCarBuild(const CarBuild& carBuild) override;
    void SetCarDriver(const std::shared_ptr<CarDriver>& carDriver) override;
    void LateUpdate() override;

    Ref<AudioSource> FlutterSound;      // copied for each puff
    float BuildIntensityDelay = 0.25f;  // seconds
    float VolumeNoise = 0.06f, PitchNoise = 0.05f;
    RangeCurve FlutterPitchOverIntensity, FlutterVolumeOverIntensity;
    RangeCurve FlutterRateOverIntensity;     // seconds between puffs
    RangeCurve IntensityDecayOverIntensity;  // per second
    Ref<AudioSource> _turboSpool;
    Curve _turboSpoolVolumeRamp = Curve::Line();
    float _turboSpoolMinPitch = 0.5f, _turboSpoolMaxPitch = 1.4f, _turboSpoolMinVolume = 0, _turboSpoolMaxVolume = 0.3f;
    float _turboSpoolBuildingPitchMultiplier = 1, _turboSpoolBuildingVolumeMultiplier = 1;
    float _turboSpoolReleasingPitchMultiplier = 0.8f, _turboSpoolReleasingVolumeMultiplier = 0.4f;
    float _turboSpoolAdaptRate = 2.5f;
    float IntensityBuildRate = 1.1f;
    bool DynamicFlutterSounds = true;  // else one of the whole flutters below
    std::vector<Ref<AudioSourceRandomizer>> _bakedTurboFlutterByIntensity;
    FIELDS(TurboFlutterSoundSystem, FlutterSound, BuildIntensityDelay, VolumeNoise, PitchNoise,
           FlutterPitchOverIntensity, FlutterVolumeOverIntensity, FlutterRateOverIntensity, IntensityDecayOverIntensity,
           _turboSpool, _turboSpoolVolumeRamp, _turboSpoolMinPitch, _turboSpoolMaxPitch, _turboSpoolMinVolume,
           _turboSpoolMaxVolume, _turboSpoolBuildingPitchMultiplier, _turboSpoolBuildingVolumeMultiplier,
           _turboSpoolReleasingPitchMultiplier, _turboSpoolReleasingVolumeMultiplier, _turboSpoolAdaptRate,
           IntensityBuildRate, DynamicFlutterSounds, _bakedTurboFlutterByIntensity)

private:
    void Flutter();
    void PuffAt(double audioTime);
    void ReturnSilentSources();
    void Spool(bool isBuilding);

    double _buildIntensityStartTime = 0;
    double _virtualDpsTime = 0;  // how far the puffs are planned, on the audio clock
    float _intensity = 0;
    double _lastFlutterTrigger = 0;
    bool _lowQuality = false;
    std::vector<Ref<AudioSource>> _pool, _activeSources;
};
