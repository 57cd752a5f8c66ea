// A piece of music as a band plays it: parts with an instrument and patterns, and sections that say who plays when.
//
// A pattern is one bar or more of sixteen steps each, one character a step ("|" and spaces are for the reader):
//   .  rest      -  the note before goes on      x X  a stroke, an accented one
//   0 to 9       steps of the chord (0 its root, 1 its third ...) or, for melodies, of the scale
//   c            the whole chord
#pragma once
#include <map>
#include <string>
#include <vector>

#include "cooker/sound/SoundRecipe.h"

namespace cook {

struct Instrument {
    Wave Shape = Wave::Saw;
    int Voices = 1;  // played together, spread in pitch and place
    float Detune = 0.006f;
    float Attack = 0.005f;
    float Decay = 0.3f;  // to the level that is held
    float Sustain = 0.6f;
    float Release = 0.1f;
    float LowPass = 4000;
    float Brightness = 0;  // octaves that the filter opens with each note
    float Resonance = 0.1f;
    float Modulation = 0;
    float ModulationRatio = 2;
    float Vibrato = 0;
    float Drive = 0;
    float Strike = 0;  // noise at the start of a note
    float Fall = 0;    // octaves that the pitch falls within the first moment: drums
    float Pitch = 0;   // hertz, for drums; others take their note
    float HighPass = 0;
    FIELDS(Instrument, Shape, Voices, Detune, Attack, Decay, Sustain, Release, LowPass, Brightness, Resonance,
           Modulation, ModulationRatio, Vibrato, Drive, Strike, Fall, Pitch, HighPass)
};

struct MusicPart {
    Instrument Sound;
    float Level = 0.5f;
    float Pan = 0;
    float Room = 0.1f;
    float Echo = 0;  // answers on dotted eighths
    int Octave = 0;
    bool Melody = false;  // steps of the scale in place of the chord
    bool Ducks = false;   // gives way to the kick
    std::vector<std::string> Patterns;
    FIELDS(MusicPart, Sound, Level, Pan, Room, Echo, Octave, Melody, Ducks, Patterns)
};

struct MusicSection {
    int Bars = 8;
    std::string Chords;  // roots as steps of the scale, one for each bar in turn: "1 6 3 7"
    std::vector<std::string> Parts;
    FIELDS(MusicSection, Bars, Chords, Parts)
};

struct MusicRecipe {
    float Level = 0.85f;  // the loudest sample; chosen so that all tracks are equally loud to the ear
    float Tempo = 112;
    int Key = 50;  // the lowest root, as a note number: 50 is D
    bool Minor = true;
    float Swing = 0;  // how late every second step comes, as a share of a step
    float Hiss = 0;
    std::string Kick;  // the part that others give way to
    std::map<std::string, MusicPart> Parts;
    std::vector<MusicSection> Sections;
    FIELDS(MusicRecipe, Level, Tempo, Key, Minor, Swing, Hiss, Kick, Parts, Sections)
};

AudioSamples MakeMusic(const MusicRecipe& recipe);
// As an Ogg Vorbis file.
std::string EncodeVorbis(const AudioSamples& samples, float quality);

}  // namespace cook
