#include "cars/sound/BlendedAudioSource.h"

#include <cmath>

#include "engine/frame/App.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(BlendedAudioSource);

float BlendedAudioSource::Entry::EvaluateVolume(Percent input) const {
    const float up = RampUpZone.Value0To1(), full = FullVolumeZone.Value0To1(), down = RampDownZone.Value0To1();
    const float t = Into(input);
    if (t < 0 || t > Span()) return 0;
    if (t < up) return Volume * EasingFunctions::Ease(RampUpEasing, MathUtility::Clamp01(t / up));
    if (t <= up + full) return Volume;
    return Volume * EasingFunctions::Ease(RampDownEasing, 1 - MathUtility::Clamp01((t - up - full) / down));
}

float BlendedAudioSource::Entry::EvaluatePitch(Percent input) const {
    const float span = Span();
    const float share = span > 0 ? MathUtility::Clamp01(Into(input) / span) : 0;
    return PitchAdjustment + PitchStart + (PitchEnd - PitchStart) * share;
}

void BlendedAudioSource::Awake() {
    if (!_audioSourceTemplate) return;
    _audioSourceTemplate->Owner().SetActive(false);
    for (const auto& entry : _entries) {
        auto& source = Instantiate(*_audioSourceTemplate, &Owner());
        source.Clip = entry.AudioClip;
        source.Volume = 0;
        source.Loop = _type == Types::Looping;
        source.Owner().SetActive(true);
        _entryToSource.push_back(&source);
    }
}

void BlendedAudioSource::Blend() {
    const float input = Input.Value0To1();
    const float masterPitch = Pitch * _masterPitch.Evaluate(input);
    float sum = 0;
    for (std::size_t i = 0; i < _entryToSource.size(); ++i) {
        auto& source = *_entryToSource[i];
        source.Volume = _entries[i].EvaluateVolume(Input);
        source.Pitch = _entries[i].EvaluatePitch(Input) * masterPitch;
        sum += source.Volume;
    }
    const float gain = Volume * _masterVolume.Evaluate(input) / (!_normalizeSampledVolumes ? 1 : sum > 0 ? sum : 1);
    for (const auto& source : _entryToSource) source->Volume *= gain;
}

// How far what sounds is into its beat, from 0 to 1.
std::optional<float> BlendedAudioSource::Beat() const {
    for (std::size_t i = 0; i < _entryToSource.size(); ++i) {
        const auto& source = *_entryToSource[i];
        if (!source.IsPlaying()) continue;
        const float beats = source.Position() / source.Clip->Length() * float(_entries[i].Beats);
        return beats - std::floor(beats);
    }
    return {};
}

// Any beat of the clip, and the moment in it at which the others are.
float BlendedAudioSource::PlaceToBegin(std::size_t entry) const {
    auto beat = Beat();
    if (!beat && _inStepWith) beat = _inStepWith->Beat();
    const float beats = float(_entries[entry].Beats), any = Random::Range(0, beats);
    return (beat ? std::floor(any) + *beat : any) / beats * _entryToSource[entry]->Clip->Length();
}

void BlendedAudioSource::Update() {
    if (_type != Types::Looping) return;
    Blend();
    for (std::size_t i = 0; i < _entryToSource.size(); ++i) {
        const auto& source = _entryToSource[i];
        if (source->Volume > MinPerceptibleVolume && !source->IsPlaying() && source->Clip) {
            const float place = PlaceToBegin(i);
            source->Play();
            source->SetPosition(place);
        } else if (source->Volume < MinPerceptibleVolume && source->IsPlaying()) {
            source->Stop();
        }
    }
}

bool BlendedAudioSource::CanPlayOneShot() const { return App::IsPlaying() && _type == Types::OneShot; }

void BlendedAudioSource::PlayOneShot() {
    if (!IsActiveAndEnabled() || !CanPlayOneShot()) return;
    Blend();
    for (const auto& source : _entryToSource)
        if (source->Volume > MinPerceptibleVolume) source->PlayOneShot(source->Clip.Get(), source->Volume);
}
