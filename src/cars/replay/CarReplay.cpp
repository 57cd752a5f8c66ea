#include "cars/replay/CarReplay.h"

#include <stdexcept>

DESCRIBE(CarReplay);
DESCRIBE(CarState);

void CarReplay::Validate() const {
    if (Keyframes.empty()) throw std::invalid_argument("No keyframes in replay");
    Check(FrameIndex::Zero, FrameIndex(Frames()));
}

FrameIndex CarReplay::GetFirstKeyframeFrameIndex() const {
    if (Keyframes.empty()) throw std::logic_error("No keyframes in replay");
    return Keyframes.front().Frame;
}

CarReplayFrame CarReplay::GetPerFrameData(FrameIndex frameIndex, std::vector<CarEventEnvelope>& carSimulatorEvents,
                                          std::vector<CarEventEnvelope>& tricksSimulatorEvents) const {
    return ReadFrame(frameIndex, FrameIndex::Zero, carSimulatorEvents, tricksSimulatorEvents);
}

const CarTeleportation* CarReplay::TryGetTeleportationData(FrameIndex frameIndex) const {
    return FindTeleportation(frameIndex);
}
const CarReplayKeyframe* CarReplay::TryGetKeyframeData(FrameIndex frameIndex) const { return FindKeyframe(frameIndex); }

// ---------------------------------------------------------------------------------------------------------- generator

void CarReplayGenerator::OnStartedRecording() {
    _isRecording = true;
    _recordingFrame = FrameIndex::Zero;
    _replay = std::make_shared<CarReplay>();
}

void CarReplayGenerator::OnNewPerFrameData(const CarInput& input,
                                           const std::vector<CarEventEnvelope>& carSimulatorEvents,
                                           const std::vector<CarEventEnvelope>& trickSimulatorEvents) {
    _replay->AddFrame(_recordingFrame, input, carSimulatorEvents, trickSimulatorEvents);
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
