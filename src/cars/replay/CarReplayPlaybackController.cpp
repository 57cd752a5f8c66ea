/*
 * Holds a share of the replay and the frame that comes next, and hands out what the car needs for
 * it. StartPlayback sets both. In each step the input is read before StepPlaybackForwardOneFrame,
 * because that call moves on to the next frame or lets the replay go.
 */
#include "cars/replay/CarReplayPlaybackController.h"

#include <stdexcept>

REGISTER_TYPE(CarReplayPlaybackController);

CarState CarReplayPlaybackController::StartPlayback(std::shared_ptr<const ICarReplay> carReplay) {
    const auto first = carReplay->GetFirstKeyframeFrameIndex();
    const auto* keyframe = carReplay->TryGetKeyframeData(first);
    if (!keyframe) throw std::logic_error("No keyframes in replay");
    // Stored once the keyframe is found, so a replay without one throws and leaves a running
    // playback as it was.
    _loadedReplay = std::move(carReplay);
    _currentFrame = first;
    return keyframe->CarState;
}

void CarReplayPlaybackController::StopPlayback() { _loadedReplay.reset(); }

CarInput CarReplayPlaybackController::GetCurrentFramePlaybackData(
    std::vector<CarEventEnvelope>& carSimulatorEvents, std::vector<CarEventEnvelope>& trickSimulatorEvents) const {
    if (!_loadedReplay) throw std::logic_error("Playback not started");
    return _loadedReplay->GetPerFrameData(_currentFrame, carSimulatorEvents, trickSimulatorEvents).Input;
}

CarReplayPlaybackController::Correction CarReplayPlaybackController::StepPlaybackForwardOneFrame() {
    if (!_loadedReplay) return {};
    Correction correction;
    // Both corrections are copied out here, before the replay may be released below.
    if (const auto* keyframe = _loadedReplay->TryGetKeyframeData(_currentFrame))
        correction.Keyframe = keyframe->CarState;
    if (const auto* teleport = _loadedReplay->TryGetTeleportationData(_currentFrame))
        correction.Teleport = teleport->Target();
    if (_loadedReplay->IsFinalFrame(_currentFrame))
        _loadedReplay.reset();
    else
        _currentFrame = _currentFrame.Next();
    return correction;
}
