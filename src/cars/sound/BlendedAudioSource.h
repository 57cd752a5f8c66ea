// Cross-fades several clips along one input, as engine loops along the revs. Each clip has a zone in which it fades in,
// sounds fully and fades out, and a pitch that rises through the zone. Loops that beat keep one beat: two engines that
// fire against each other are silent.
#pragma once
#include <optional>
#include <vector>

#include "engine/audio/AudioSource.h"
#include "engine/data/Curve.h"
#include "foundation/EasingFunctions.h"
#include "foundation/Percent.h"

class BlendedAudioSource : public Component {
public:
    static constexpr float MinPerceptibleVolume = 0.1f;

    enum class Types { OneShot, Looping };

    struct Entry {
        Ref<::AudioClip> AudioClip;
        int Beats = 1;  // the equal parts of the clip
        float PitchStart = 1, PitchEnd = 1;
        float PitchAdjustment = 0;
        float Volume = 1;
        Percent Position = Percent::OfTotal(50, 100);  // the middle of the full zone on the input
        Percent RampUpZone = Percent::OfTotal(10, 100);
        Percent FullVolumeZone = Percent::OfTotal(10, 100);
        Percent RampDownZone = Percent::OfTotal(10, 100);
        EasingFunction RampUpEasing = EasingFunction::InOutCubic;
        EasingFunction RampDownEasing = EasingFunction::OutCubic;
        FIELDS(Entry, AudioClip, Beats, PitchStart, PitchEnd, PitchAdjustment, Volume, Position, RampUpZone,
               FullVolumeZone, RampDownZone, RampUpEasing, RampDownEasing)

        float EvaluateVolume(Percent input) const;
        float EvaluatePitch(Percent input) const;

    private:
        float Span() const { return (RampUpZone + FullVolumeZone + RampDownZone).Value0To1(); }
        float Into(Percent input) const { return (input - Position + FullVolumeZone / 2 + RampUpZone).Value0To1(); }
    };

    float Volume = 1;
    float Pitch = 1;
    Percent Input;

    void PlayOneShot();
    bool CanPlayOneShot() const;

    void Awake() override;
    void Update() override;

    std::vector<Entry> _entries;
    Curve _masterVolume = Curve::Line({0, 1}, {1, 1});
    Curve _masterPitch = Curve::Line({0, 1}, {1, 1});
    Ref<AudioSource> _audioSourceTemplate;
    Types _type = Types::Looping;
    bool _normalizeSampledVolumes = true;
    Ref<BlendedAudioSource> _inStepWith;  // another one whose beat it keeps
    FIELDS(BlendedAudioSource, _entries, _masterVolume, _masterPitch, _audioSourceTemplate, _type,
           _normalizeSampledVolumes, _inStepWith, Volume, Pitch)

private:
    void Blend();
    std::optional<float> Beat() const;
    float PlaceToBegin(std::size_t entry) const;
    std::vector<Ref<AudioSource>> _entryToSource;
};
ENUM_NAMES(BlendedAudioSource::Types, OneShot, Looping)
