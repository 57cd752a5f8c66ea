// How a sound is made: layers of waves and noise, each with its pitch, loudness and filter over time.
#pragma once
#include <string>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/data/Fields.h"

namespace cook {

enum class Wave { Sine, Triangle, Saw, Square, Noise };
ENUM_NAMES(Wave, Sine, Triangle, Saw, Square, Noise)

struct SoundLayer {
    Wave Shape = Wave::Sine;
    float Start = 0;  // seconds
    float Level = 1;
    float Attack = 0.002f;  // seconds to full level
    float Hold = 0;
    float Decay = 0.2f;        // seconds to a thousandth, after the hold
    float Pitch = 440;         // hertz
    float PitchTo = 0;         // 0: stays
    float Glide = 0.1f;        // seconds for most of the way there
    std::vector<float> Chord;  // further tones, as factors of the pitch
    float Vibrato = 0;         // share of the pitch
    float VibratoRate = 6;
    float Modulation = 0;          // how much a second wave bends the phase: bells and metal
    float ModulationRatio = 1.4f;  // its pitch, as a factor
    float LowPass = 20000;         // hertz
    float LowPassTo = 0;           // 0: stays
    float HighPass = 0;
    float Resonance = 0;  // 0 to 1: how much the low-pass rings
    int Times = 1;        // repeats it
    float Every = 0.1f;   // seconds between
    float Fading = 1;     // the level of each repeat against the one before
    float Rising = 1;     // likewise the pitch
    float Scatter = 0;    // how far repeats stray in moment, level and pitch: without it water ticks like a clock
    float Pan = 0;        // -1 left to 1 right
    FIELDS(SoundLayer, Shape, Start, Level, Attack, Hold, Decay, Pitch, PitchTo, Glide, Chord, Vibrato, VibratoRate,
           Modulation, ModulationRatio, LowPass, LowPassTo, HighPass, Resonance, Times, Every, Fading, Rising, Scatter,
           Pan)
};

struct SoundRecipe {
    float Length = 0;       // seconds; 0: as long as its layers
    float Level = 0.7f;     // the loudest sample
    bool Loops = false;     // the end flows into the beginning
    float Drive = 0;        // soft distortion
    float Room = 0;         // share of reverberation
    float RoomTime = 0.8f;  // seconds until it is gone
    bool Stereo = false;
    std::vector<SoundLayer> Layers;
    FIELDS(SoundRecipe, Length, Level, Loops, Drive, Room, RoomTime, Stereo, Layers)
};

// The same recipe always gives the same samples.
AudioSamples MakeSound(const SoundRecipe& recipe);

}  // namespace cook
