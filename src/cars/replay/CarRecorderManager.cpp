#include "cars/replay/CarRecorderManager.h"

#include <algorithm>

REGISTER_TYPE(CarRecorderManager);

void CarRecorderManager::StartRecorder(Recorder carRecorder) {
    if (std::ranges::count(_activeRecorders, carRecorder) > 0)
        throw std::logic_error("The specified recorder is already in list of active recorders.");
    _activeRecorders.push_back(carRecorder);
    carRecorder->OnStartedRecording();
}

void CarRecorderManager::StopRecorder(const Recorder& carRecorder) {
    const Recorder recorder = carRecorder;
    if (std::erase(_activeRecorders, recorder) == 0)
        throw std::logic_error("The specified recorder is not in list of active recorders.");
    std::erase(_recordersToProgress, recorder);
    if (recorder->GetCurrentRecordingFrame().Index % CarReplayConsts::KeyframeInterval != 0)
        recorder->OnNewKeyframeData(_lastCarState);
    recorder->OnStoppedRecording();
}

void CarRecorderManager::FrameStart() {
    for (const auto& recorder : _recordersToProgress) recorder->OnProgressFrame();
    _recordersToProgress.clear();
}

void CarRecorderManager::PreCarSimulatorEventLoop() {
    if (AnyActiveRecorders()) _eventManager->StartRecordingEvents();
}
void CarRecorderManager::PostCarSimulatorEventLoop() {
    if (AnyActiveRecorders()) _eventManager->StopRecordingEvents(_currentFrameCarSimulatorEvents);
}
void CarRecorderManager::PreTrickSimulatorEventLoop() {
    if (AnyActiveRecorders()) _eventManager->StartRecordingEvents();
}
void CarRecorderManager::PostTrickSimulatorEventLoop() {
    if (AnyActiveRecorders()) _eventManager->StopRecordingEvents(_currentFrameTrickSimulatorEvents);
}

void CarRecorderManager::FrameEnd(const CarInput& input, const CarState& carState, const PosAndRot* teleportTarget) {
    if (!AnyActiveRecorders()) return;
    _lastCarState = carState;
    for (const auto& recorder : _activeRecorders) {
        recorder->OnNewPerFrameData(input, _currentFrameCarSimulatorEvents, _currentFrameTrickSimulatorEvents);
        if (teleportTarget || recorder->GetCurrentRecordingFrame().Index % CarReplayConsts::KeyframeInterval == 0)
            recorder->OnNewKeyframeData(_lastCarState);
        if (teleportTarget) recorder->OnTeleportation(*teleportTarget);
        _recordersToProgress.push_back(recorder);
    }
    _currentFrameCarSimulatorEvents.clear();
    _currentFrameTrickSimulatorEvents.clear();
}
