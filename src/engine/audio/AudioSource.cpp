/*
 * Turns each source's settings and its place relative to the listener into left and right volumes,
 * and hands these to AudioOutput, which owns the voices. A source keeps handles: one for its main
 * voice and a list for its one-shots. Once a frame UpdateAll sends fresh states, then updates the
 * mixer, and renders the sound itself where no device is open. The listener and the name to hear
 * alone are shared by all sources.
 */
#include "engine/audio/AudioSource.h"

#include <algorithm>

#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioOutput.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(AudioSource);

static Pose Listener;
static std::string HeardAlone;

static bool IsHeard(const AudioSource& source) {
    if (HeardAlone.empty() || source.Group == HeardAlone) return true;
    for (const auto* object = &source.Owner(); object; object = object->Parent())
        if (object->Name() == HeardAlone) return true;
    return false;
}

// A source that is partly unspatial stays audible at any distance, so it never counts as beyond.
bool AudioSource::IsBeyondEarshot() const {
    return SpatialBlend >= 1 && glm::distance(Listener.position, Owner().Position()) >= MaxDistance;
}

AudioOutput::VoiceState AudioSource::State(float volumeScale) const {
    AudioOutput::VoiceState state{Mixer ? Mixer->GroupIndex(Group) : -1, 1, 1, Pitch, Loop};
    // What is not to be heard plays on at volume 0, so its position keeps running.
    float volume = IsHeard(*this) ? Volume * volumeScale : 0;
    if (SpatialBlend > 0) {
        const Vec3 place = Listener.Inverse() * Owner().Position();
        const float distance = glm::length(place);
        // Falls off like a real source, and reaches silence at the greatest distance.
        const float far =
            std::clamp((MaxDistance - distance) / std::max(MaxDistance - MinDistance, 0.001f), 0.0f, 1.0f);
        // With MinDistance 4 and MaxDistance 120, a distance of 8 gives 4 / 8 * 112 / 116, about
        // 0.48.
        const float loudness = distance <= MinDistance ? 1 : MinDistance / distance * far;
        // Within 2 units the side shrinks towards 0, so a source that passes through the listener
        // does not jump from ear to ear.
        const float side = distance > 0.01f ? place.x / distance * std::min(distance / 2, 1.0f) : 0;
        const float pan = side * 0.8f * SpatialBlend;
        // The squares of both sides add up to 2 whatever the pan, which keeps the power even.
        // Fully right, pan is 0.8: left gets 0.45 and right 1.34.
        state.left = std::sqrt(1 - pan);
        state.right = std::sqrt(1 + pan);
        volume *= 1 + (loudness - 1) * SpatialBlend;
    }
    state.left *= volume;
    state.right *= volume;
    return state;
}

void AudioSource::Play() { PlayAt(0); }

void AudioSource::PlayAt(double audioTime) {
    if (!IsActiveAndEnabled() || !Clip) return;
    // Replaces the main voice; one-shots sound on.
    AudioOutput::Stop(_voice);
    _voice = AudioOutput::Play(Clip->Samples(), State(1), 0, audioTime);
}

void AudioSource::PlayOneShot(AudioClip* clip, float volumeScale) {
    if (!IsActiveAndEnabled() || !clip) return;
    auto state = State(volumeScale);
    state.loops = false;
    _oneShots.push_back({AudioOutput::Play(clip->Samples(), state), volumeScale});
}

void AudioSource::Stop() {
    AudioOutput::Stop(std::exchange(_voice, 0));
    for (const auto& oneShot : std::exchange(_oneShots, {})) AudioOutput::Stop(oneShot.voice);
}

bool AudioSource::IsPlaying() const {
    return AudioOutput::IsPlaying(_voice) ||
           std::ranges::any_of(_oneShots, [](const OneShot& oneShot) { return AudioOutput::IsPlaying(oneShot.voice); });
}

float AudioSource::Position() const { return float(AudioOutput::Position(_voice)); }
void AudioSource::SetPosition(float seconds) { AudioOutput::Seek(_voice, seconds); }

void AudioSource::OnEnable() {
    ListedComponent::OnEnable();
    if (PlayOnAwake) Play();
}

void AudioSource::OnDisable() {
    ListedComponent::OnDisable();
    Stop();
}

void AudioSource::OnDestroy() { Stop(); }

void AudioSource::Refresh() {
    if (!_voice && _oneShots.empty()) return;
    // A city has hundreds: those far away are left alone until somebody comes.
    const bool wasBeyond = std::exchange(_isBeyondEarshot, IsBeyondEarshot());
    // The first frame beyond earshot still passes, to send the silent state. One-shots keep the
    // source in the loop, since ended ones are cleared out below.
    if (wasBeyond && _isBeyondEarshot && _oneShots.empty()) return;
    if (_voice) AudioOutput::Change(_voice, State(1));
    std::erase_if(_oneShots, [](const OneShot& oneShot) { return !AudioOutput::IsPlaying(oneShot.voice); });
    for (const auto& oneShot : _oneShots) {
        auto state = State(oneShot.volumeScale);
        state.loops = false;
        AudioOutput::Change(oneShot.voice, state);
    }
}

void AudioSource::SetListener(const Pose& listener) { Listener = listener; }
void AudioSource::HearOnly(std::string name) { HeardAlone = std::move(name); }

void AudioSource::UpdateAll(float seconds) {
    for (auto* source : All()) source->Refresh();
    if (auto* mixer = AudioMixer::Current()) mixer->Update(seconds);
    if (AudioDevice::IsOpen()) return;
    // Rounded to whole frames, two floats each: a sixtieth of a second makes 800 frames, 1600
    // floats.
    std::vector<float> unheard(std::size_t(seconds * AudioOutput::Rate + 0.5f) * 2);
    AudioOutput::Render(unheard.data(), int(unheard.size() / 2));
}
