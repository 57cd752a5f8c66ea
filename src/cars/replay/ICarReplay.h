// A recorded drive as playback reads it, frame by frame.
#pragma once
#include <optional>

#include "cars/CarState.h"
#include "cars/events/CarEvent.h"
#include "cars/replay/FrameIndex.h"

// Sets out what playback can ask of a recording: input and events for a frame, and separately the
// keyframe and teleport that correct the car after it. Keyframes hold a whole car state, teleports
// just a place and a rotation.
struct CarReplayKeyframe {
    FrameIndex Frame;
    ::CarState CarState;  // at the end of that frame
    FIELDS(CarReplayKeyframe, Frame, CarState)
};

struct CarTeleportation {
    FrameIndex Frame;
    Vec3 Position{0};
    Vec3 Rotation{0};  // degrees, each from 0 up to 360

    CarTeleportation() = default;
    // The rotation is turned into angles here, and Target turns them back, so code that needs a
    // quaternion should go through Target.
    CarTeleportation(FrameIndex frame, const PosAndRot& target)
        : Frame(frame), Position(target.Position), Rotation(ToEuler(target.Rotation)) {}
    CarTeleportation(FrameIndex frame, Vec3 position, Vec3 rotation)
        : Frame(frame), Position(position), Rotation(rotation) {}
    PosAndRot Target() const { return {Position, FromEuler(Rotation)}; }
    FIELDS(CarTeleportation, Frame, Position, Rotation)
};

struct CarReplayFrame {
    bool IsKeyframe = false;
    bool WasTeleported = false;
    CarInput Input;
};

class ICarReplay {
public:
    virtual ~ICarReplay() = default;
    virtual FrameIndex GetFirstKeyframeFrameIndex() const = 0;
    // Fills the two lists with the frame's events.
    virtual CarReplayFrame GetPerFrameData(FrameIndex frameIndex, std::vector<CarEventEnvelope>& carSimulatorEvents,
                                           std::vector<CarEventEnvelope>& tricksSimulatorEvents) const = 0;
    // Null means that the frame has no teleport, which playback takes as nothing to correct. The
    // replay keeps ownership, here and for keyframes.
    virtual const CarTeleportation* TryGetTeleportationData(FrameIndex frameIndex) const = 0;
    virtual const CarReplayKeyframe* TryGetKeyframeData(FrameIndex frameIndex) const = 0;
    virtual bool IsFinalFrame(FrameIndex frame) const = 0;
};
