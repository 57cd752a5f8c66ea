/*
 * Moves the mixer's parameters over time and turns them into the group settings that AudioOutput
 * mixes with. SetFloat and TransitionTo change values or queue transitions; Update advances these,
 * folds levels and parameters into one entry per group, and hands the whole list over. The output
 * knows groups by their index, so the entries keep the order of Groups. A mixer read from JSON is
 * refused if a name in it leads nowhere.
 */
#include "engine/audio/AudioMixer.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/assets/Content.h"
#include "engine/audio/AudioOutput.h"
#include "engine/core/Log.h"

// The pointer leads into Parameters, and transitions keep it, so that vector must not grow or be
// reordered while one runs.
MixerParameter* AudioMixer::Find(std::string_view name) {
    const auto found = std::ranges::find(Parameters, name, &MixerParameter::Name);
    if (found != Parameters.end()) return &*found;
    Log::Warning("The mixer has no parameter \"" + std::string(name) + "\"", this);
    return nullptr;
}

void AudioMixer::SetFloat(std::string_view name, float value) {
    auto* parameter = Find(name);
    if (!parameter) return;
    parameter->Value = value;
    std::erase_if(_transitions, [&](const Transition& transition) { return transition.parameter == parameter; });
}

float AudioMixer::GetFloat(std::string_view name) const {
    const auto* parameter = const_cast<AudioMixer*>(this)->Find(name);
    return parameter ? parameter->Value : 0;
}

void AudioMixer::TransitionTo(std::string_view name, float seconds) {
    const auto snapshot = std::ranges::find(Snapshots, name, &MixerSnapshot::Name);
    if (snapshot == Snapshots.end()) {
        Log::Warning("The mixer has no snapshot \"" + std::string(name) + "\"", this);
        return;
    }
    for (const auto& [parameterName, value] : snapshot->Values) {
        auto* parameter = Find(parameterName);
        if (!parameter) continue;
        const float from = parameter->Value;
        // Needed even where the value stays the same: SetFloat drops a running transition, so a
        // parameter has at most one, and the new one sets out from the value reached. Without a
        // time the value is set at once, which keeps a duration of 0 out of the division in
        // Update.
        SetFloat(parameterName, seconds > 0 ? from : value);
        if (seconds > 0) _transitions.push_back({parameter, from, value, seconds, 0});
    }
}

int AudioMixer::GroupIndex(std::string_view name) const {
    const auto found = std::ranges::find(Groups, name, &MixerGroup::Name);
    return found == Groups.end() ? -1 : int(found - Groups.begin());
}

void AudioMixer::Update(float seconds) {
    for (auto& transition : _transitions) {
        // Held at the duration, so that the share ends at exactly 1 and the parameter on its
        // target.
        transition.time = std::min(transition.time + seconds, transition.duration);
        const float share = transition.time / transition.duration;
        // Halfway from 400 to 1,600 Hz a low-pass stands at 400 * 4^0.5 = 800, not at 1,000. Both
        // ends have to be above 0 for this.
        auto& parameter = *transition.parameter;
        // Frequencies move by octaves, all else evenly: both sound like one steady movement.
        parameter.Value = parameter.Quantity == MixerQuantity::LowPass
                              ? transition.from * std::pow(transition.to / transition.from, share)
                              : transition.from + (transition.to - transition.from) * share;
    }
    std::erase_if(_transitions, [](const Transition& transition) { return transition.time >= transition.duration; });

    // -20 decibels give 0.1. From -80 down it is true silence, not 0.0001.
    const auto toLinear = [](float decibels) { return decibels <= -80 ? 0 : std::pow(10.0f, decibels / 20); };
    std::vector<AudioOutput::Group> groups;
    for (const auto& group : Groups)
        groups.push_back({.parent = GroupIndex(group.Parent),
                          .volume = toLinear(group.Level),
                          .yieldsTo = GroupIndex(group.YieldsTo),
                          .yieldsBy = group.YieldsBy,
                          .yieldsAt = toLinear(group.YieldsAt)});
    // Where several parameters meet in one group, volumes multiply, which adds their decibels to
    // Level. The lowest low-pass wins, and for the echo the last one in Parameters.
    for (const auto& parameter : Parameters) {
        const int index = GroupIndex(parameter.Group);
        if (index < 0) continue;
        auto& group = groups[std::size_t(index)];
        switch (parameter.Quantity) {
            case MixerQuantity::Volume:
                group.volume *= toLinear(parameter.Value);
                break;
            case MixerQuantity::LowPass:
                group.lowPass = std::min(group.lowPass, parameter.Value);
                break;
            case MixerQuantity::Room:
                group.room = parameter.Value;
                break;
            case MixerQuantity::RoomTime:
                group.roomTime = parameter.Value;
                break;
        }
    }
    AudioOutput::SetGroups(std::move(groups));
}

// What names nothing would never be heard.
static void CheckNames(const AudioMixer& mixer) {
    const auto check = [](const char* kind, const std::string& name, bool isKnown) {
        if (!isKnown) throw std::runtime_error(fmt::format("there is no {} \"{}\"", kind, name));
    };
    // Parent and YieldsTo may be empty, but a parameter has to name a group that exists.
    for (const auto& group : mixer.Groups)
        for (const auto& other : {group.Parent, group.YieldsTo})
            check("group", other, other.empty() || mixer.GroupIndex(other) >= 0);
    for (const auto& parameter : mixer.Parameters)
        check("group", parameter.Group, mixer.GroupIndex(parameter.Group) >= 0);
    for (const auto& snapshot : mixer.Snapshots)
        for (const auto& [name, value] : snapshot.Values)
            check("parameter", name, std::ranges::count(mixer.Parameters, name, &MixerParameter::Name) > 0);
}

static const bool Registered = Assets::RegisterKind("mixer", [](const std::string& key, std::string bytes) -> Asset* {
    auto* mixer = Object::New<AudioMixer>();
    try {
        ContentInput().Read(*mixer, ParseJson(bytes, true));
        CheckNames(*mixer);
    } catch (const std::exception& error) {
        mixer->Retire();
        throw AssetError(key, error.what());
    }
    return mixer;
});
