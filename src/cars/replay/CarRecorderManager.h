// Feeds the recorders of one car. Each of them counts its own frames and gets a keyframe every 180 of them, at every
// teleport and at its end. The car manager calls the hooks at their places in each step.
#pragma once
#include "cars/events/CarEventManager.h"
#include "cars/replay/ICarRecorder.h"

class CarRecorderManager final : public Component {
public:
    using Recorder = std::shared_ptr<ICarRecorder>;

    bool AnyActiveRecorders() const { return !_activeRecorders.empty(); }
    void StartRecorder(Recorder carRecorder);
    void StopRecorder(const Recorder& carRecorder);

    void FrameStart();
    void PreCarSimulatorEventLoop();
    void PostCarSimulatorEventLoop();
    void PreTrickSimulatorEventLoop();
    void PostTrickSimulatorEventLoop();
    void FrameEnd(const CarInput& input, const CarState& carState, const PosAndRot* teleportTarget);

    FIELDS(CarRecorderManager, _eventManager)

private:
    Ref<CarEventManager> _eventManager;
    std::vector<Recorder> _activeRecorders;
    std::vector<Recorder> _recordersToProgress;
    std::vector<CarEventEnvelope> _currentFrameCarSimulatorEvents;
    std::vector<CarEventEnvelope> _currentFrameTrickSimulatorEvents;
    CarState _lastCarState;
};
