#include "engine/audio/AudioMixer.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/assets/Content.h"
#include "engine/audio/AudioOutput.h"
#include "engine/core/Log.h"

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
        transition.time = std::min(transition.time + seconds, transition.duration);
        const float share = transition.time / transition.duration;
        auto& parameter = *transition.parameter;
        // Frequencies move by octaves, all else evenly: both sound like one steady movement.
        parameter.Value = parameter.Quantity == MixerQuantity::LowPass
                              ? transition.from * std::pow(transition.to / transition.from, share)
                              : transition.from + (transition.to - transition.from) * share;
    }
    std::erase_if(_transitions, [](const Transition& transition) { return transition.time >= transition.duration; });

    const auto toLinear = [](float decibels) { return decibels <= -80 ? 0 : std::pow(10.0f, decibels / 20); };
    std::vector<AudioOutput::Group> groups;
    for (const auto& group : Groups)
        groups.push_back({.parent = GroupIndex(group.Parent),
                          .volume = toLinear(group.Level),
                          .yieldsTo = GroupIndex(group.YieldsTo),
                          .yieldsBy = group.YieldsBy,
                          .yieldsAt = toLinear(group.YieldsAt)});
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

static const bool Registered = Assets::RegisterKind("mixer", [](const std::string& key, std::string bytes) -> Asset* {
    auto* mixer = Object::New<AudioMixer>();
    try {
        ContentInput().Read(*mixer, ParseJson(bytes, true));
    } catch (const std::exception& error) {
        mixer->Retire();
        throw AssetError(key, error.what());
    }
    return mixer;
});
