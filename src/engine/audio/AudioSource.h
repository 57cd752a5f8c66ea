// Plays clips at its object's place, or everywhere at once.
#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioOutput.h"
#include "engine/scene/ListedComponent.h"

class AudioSource final : public ListedComponent<AudioSource> {
public:
    Ref<AudioClip> Clip;
    float Volume = 1;
    float Pitch = 1;
    bool Loop = false;
    bool PlayOnAwake = false;
    float SpatialBlend = 0;   // 0: the same everywhere, 1: heard from its place
    float MinDistance = 4;    // full volume up to here
    float MaxDistance = 120;  // silent from here on
    Ref<AudioMixer> Mixer;
    std::string Group;  // of the mixer
    FIELDS(AudioSource, Clip, Volume, Pitch, Loop, PlayOnAwake, SpatialBlend, MinDistance, MaxDistance, Mixer, Group)

    void Play();                                               // from the start
    void PlayAt(double audioTime);                             // at exactly that time of the audio clock
    void PlayOneShot(AudioClip* clip, float volumeScale = 1);  // beside what already sounds
    void Stop();                                               // the one-shots too
    bool IsPlaying() const;
    float Position() const;  // seconds into the clip
    void SetPosition(float seconds);

    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

    // Follows the object, the listener and the mixer. The engine does it once a frame.
    static void UpdateAll(float seconds);
    static void SetListener(const Pose& listener);
    // Silences all but a group or the objects of a name, for tools that take the mix apart; none: all are heard.
    static void HearOnly(std::string name);

private:
    bool IsBeyondEarshot() const;
    AudioOutput::VoiceState State(float volumeScale) const;
    void Refresh();

    struct OneShot {
        AudioOutput::Voice voice;
        float volumeScale;
    };
    AudioOutput::Voice _voice = 0;
    bool _isBeyondEarshot = false;
    std::vector<OneShot> _oneShots;
};
