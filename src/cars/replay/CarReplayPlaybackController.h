// Walks a car through a replay: at the start of each step the frame's input and events, at its end its keyframe and
// teleport. After the last frame it stops by itself, and the car is driven live again.
#pragma once
#include "cars/replay/ICarReplay.h"
#include "engine/scene/Component.h"

class CarReplayPlaybackController final : public Component {
public:
    // What the car must be before the first step.
    CarState StartPlayback(std::shared_ptr<const ICarReplay> carReplay);
    void StopPlayback();
    bool IsPlayingBack() const { return _loadedReplay != nullptr; }

    CarInput GetCurrentFramePlaybackData(std::vector<CarEventEnvelope>& carSimulatorEvents,
                                         std::vector<CarEventEnvelope>& trickSimulatorEvents) const;
    struct Correction {
        std::optional<CarState> Keyframe;
        std::optional<PosAndRot> Teleport;
    };
    Correction StepPlaybackForwardOneFrame();

    FIELDS(CarReplayPlaybackController)

private:
    std::shared_ptr<const ICarReplay> _loadedReplay;
    FrameIndex _currentFrame;  // the one that the next step plays
};
