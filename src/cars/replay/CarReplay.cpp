#include "cars/replay/CarReplay.h"

#include <algorithm>
#include <stdexcept>

#include "cars/replay/ReplayLimits.h"

DESCRIBE(CarReplay);
DESCRIBE(CarState);

namespace {

template<class T>
const T* FindFrame(const std::vector<T>& list, FrameIndex frame) {
    const auto found = std::ranges::find(list, frame, &T::Frame);
    return found == list.end() ? nullptr : &*found;
}

void CollectEvents(const std::vector<CarReplayEvent>& events, FrameIndex frame, std::vector<CarEventEnvelope>& output) {
    output.clear();
    for (const auto& event : events)
        if (event.Frame == frame) output.push_back(event.EventEnvelope);
}

}  // namespace

void CarReplay::Validate() const {
    if (Keyframes.empty()) throw std::invalid_argument("No keyframes in replay");
    const auto checkFrames = [&](const auto& list, const char* what) {
        for (const auto& entry : list)
            if (entry.Frame.Index < 0 || entry.Frame.Index >= Frames())
                throw std::invalid_argument("The replay is damaged: a " + std::string(what) + " lies at frame " +
                                            std::to_string(entry.Frame.Index) + " of " + std::to_string(Frames()));
    };
    checkFrames(Keyframes, "keyframe");
    checkFrames(CarSimulatorEvents, "car event");
    checkFrames(TrickSimulatorEvents, "trick event");
    checkFrames(Teleportations, "teleport");
    for (const auto& keyframe : Keyframes) ReplayLimits::Check(keyframe.CarState);
    for (const auto& teleportation : Teleportations) ReplayLimits::Check(teleportation);
    for (const auto* events : {&CarSimulatorEvents, &TrickSimulatorEvents}) {
        for (const auto& event : *events) {
            const auto* carEvent = event.EventEnvelope.Event.get();
            const auto* type = carEvent ? TypeRegistry::Find(typeid(*carEvent)) : nullptr;
            if (type) ReplayLimits::Check(*type, dynamic_cast<const void*>(carEvent));
        }
    }
}

FrameIndex CarReplay::GetFirstKeyframeFrameIndex() const {
    if (Keyframes.empty()) throw std::logic_error("No keyframes in replay");
    return Keyframes.front().Frame;
}

CarReplayFrame CarReplay::GetPerFrameData(FrameIndex frameIndex, std::vector<CarEventEnvelope>& carSimulatorEvents,
                                          std::vector<CarEventEnvelope>& tricksSimulatorEvents) const {
    CollectEvents(CarSimulatorEvents, frameIndex, carSimulatorEvents);
    CollectEvents(TrickSimulatorEvents, frameIndex, tricksSimulatorEvents);
    return {TryGetKeyframeData(frameIndex) != nullptr, TryGetTeleportationData(frameIndex) != nullptr,
            FrameInputs.at(std::size_t(frameIndex.Index))};
}

const CarTeleportation* CarReplay::TryGetTeleportationData(FrameIndex frameIndex) const {
    return FindFrame(Teleportations, frameIndex);
}
const CarReplayKeyframe* CarReplay::TryGetKeyframeData(FrameIndex frameIndex) const {
    return FindFrame(Keyframes, frameIndex);
}

// ---------------------------------------------------------------------------------------------------------- generator

void CarReplayGenerator::OnStartedRecording() {
    _isRecording = true;
    _recordingFrame = FrameIndex::Zero;
    _replay = std::make_shared<CarReplay>();
}

void CarReplayGenerator::OnNewPerFrameData(const CarInput& input,
                                           const std::vector<CarEventEnvelope>& carSimulatorEvents,
                                           const std::vector<CarEventEnvelope>& trickSimulatorEvents) {
    _replay->FrameInputs.push_back(input);
    for (const auto& event : carSimulatorEvents) _replay->CarSimulatorEvents.push_back({_recordingFrame, event});
    for (const auto& event : trickSimulatorEvents) _replay->TrickSimulatorEvents.push_back({_recordingFrame, event});
}

void CarReplayGenerator::OnNewKeyframeData(const CarState& carState) {
    _replay->Keyframes.push_back({_recordingFrame, carState});
}
void CarReplayGenerator::OnTeleportation(const PosAndRot& target) {
    _replay->Teleportations.emplace_back(_recordingFrame, target);
}

void CarReplayGenerator::OnStoppedRecording() {
    if (!std::exchange(_isRecording, false)) throw std::logic_error("Not recording, can't stop recording");
}
