// Mixes all voices into one stereo stream. The sound device asks for it on its own thread; without a device the frames
// of the game move it on, so that clips end and clocks run in tests as well.
#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/math/Math.h"

class AudioOutput {
public:
    static constexpr int Rate = 48000;

    // The audio clock: seconds of sound made so far.
    static double Time();

    // The next frames as left and right samples from -1 to 1.
    static void Render(float* stereo, int frames);
    // Falls silent with its clock standing still, and comes back softly.
    static void SetResting(bool isResting);
    // Also keeps all that is made from now on, for tests and tools; none ends it.
    static void Record(std::vector<float>* stereo);

    struct Group {
        int parent = -1;                  // an earlier group, or -1
        float volume = 1;                 // linear
        float lowPass = 24000;            // hertz
        float room = 0, roomTime = 0.8f;  // the share of echo, and the seconds until it is gone
        // It steps back by so many decibels while another group, or -1, is as loud as that; linear.
        int yieldsTo = -1;
        float yieldsBy = 0, yieldsAt = 1;
    };
    static void SetGroups(std::vector<Group> groups);

    struct VoiceState {
        int group = -1;
        float left = 1, right = 1;  // linear
        float pitch = 1;
        bool loops = false;
    };
    using Voice = std::uint64_t;  // never used again
    // Begins at once, or at exactly the given time of the audio clock.
    static Voice Play(std::shared_ptr<const AudioSamples> samples, const VoiceState& state, double offset = 0,
                      double atTime = 0);
    static void Change(Voice voice, const VoiceState& state);
    static void Stop(Voice voice);        // fades within a few milliseconds
    static bool IsPlaying(Voice voice);   // waits for its time, or sounds
    static double Position(Voice voice);  // seconds into the clip
    static void Seek(Voice voice, double seconds);
    static int VoiceCount();
    static void Reset();
};
