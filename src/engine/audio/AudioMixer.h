// Groups of sounds, each with its volume, a low-pass filter and the echo of the place, joined into one output. A group
// may yield to another: it steps back while that one is heard, the more the louder it is.
//
// Parameters are set by name from code, or moved together to a snapshot's values over some time. A snapshot leaves the
// parameters alone that it does not name, so two sets of snapshots can work side by side.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/data/Fields.h"

enum class MixerQuantity {
    Volume,   // decibels; -80 is silence
    LowPass,  // the cut-off in hertz; 20,000 and more lets all through
    Room,     // the share of echo
    RoomTime  // seconds until an echo is gone
};
ENUM_NAMES(MixerQuantity, Volume, LowPass, Room, RoomTime)

struct MixerGroup {
    std::string Name;
    std::string Parent;    // empty: the output
    float Level = 0;       // decibels, besides what the parameters say
    std::string YieldsTo;  // another group, whose sound this one does not hold
    float YieldsBy = 0;    // decibels, once the other one is as loud as this:
    float YieldsAt = 0;    // decibels of full scale
    FIELDS(MixerGroup, Name, Parent, Level, YieldsTo, YieldsBy, YieldsAt)
};
struct MixerParameter {
    std::string Name;
    std::string Group;
    MixerQuantity Quantity = MixerQuantity::Volume;
    float Value = 0;
    FIELDS(MixerParameter, Name, Group, Quantity, Value)
};
struct MixerSnapshot {
    std::string Name;
    std::map<std::string, float> Values;
    FIELDS(MixerSnapshot, Name, Values)
};

class AudioMixer final : public Asset {
public:
    std::vector<MixerGroup> Groups;  // parents before their children
    std::vector<MixerParameter> Parameters;
    std::vector<MixerSnapshot> Snapshots;
    FIELDS(AudioMixer, Groups, Parameters, Snapshots)

    // The one that the output follows: there is one for the whole game.
    AudioMixer() { _current = this; }
    static AudioMixer* Current() { return _current.Get(); }

    void SetFloat(std::string_view parameter, float value);  // ends a transition of it
    float GetFloat(std::string_view parameter) const;
    void TransitionTo(std::string_view snapshot, float seconds);  // unscaled time

    int GroupIndex(std::string_view name) const;  // -1 where there is none

    // Moves the transitions on and hands the output its values. The engine does it once a frame.
    void Update(float seconds);

private:
    struct Transition {
        MixerParameter* parameter;
        float from, to, duration, time;
    };
    MixerParameter* Find(std::string_view name);
    std::vector<Transition> _transitions;
    static inline Ref<AudioMixer> _current;
};
