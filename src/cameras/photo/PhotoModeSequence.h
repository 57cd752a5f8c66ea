// A film that a player puts together: places of the camera, and cuts between them.
#pragma once
#include <memory>

#include "engine/core/Event.h"
#include "foundation/CameraPlacement.h"
#include "foundation/EasingFunctions.h"
#include "foundation/PosAndRot.h"

// Virtual so that the kind of a keyframe can be found with dynamic_cast.
struct PhotoModeKeyframe {
    virtual ~PhotoModeKeyframe() = default;
};
// Carries no data: its position in the list is what parts the places around it.
struct CameraCutKeyframe final : PhotoModeKeyframe {};

struct CameraLocationKeyframe final : PhotoModeKeyframe {
    ::PosAndRot PosAndRot;
    CameraFraming Framing;

    CameraLocationKeyframe() = default;
    CameraLocationKeyframe(const ::PosAndRot& posAndRot, const CameraFraming& framing)
        : PosAndRot(posAndRot), Framing(framing) {}
    static CameraLocationKeyframe Lerp(const CameraLocationKeyframe& a, const CameraLocationKeyframe& b, float t) {
        return {::PosAndRot::Lerp(a.PosAndRot, b.PosAndRot, t), CameraFraming::Lerp(a.Framing, b.Framing, t)};
    }

    // The smooth times go to a damping function, except RotationSmoothTime, which is multiplied by
    // the frame time: a larger value there turns faster, not slower.
    struct SmoothDampParams {
        float PositionSmoothTime = 0.25f, PositionMaxSpeed = 1000, RotationSmoothTime = 8, LensShiftSmoothTime = 0.25f,
              LensShiftMaxSpeed = 1000, FocalLengthSmoothTime = 0.25f, FocalLengthMaxSpeed = 1000,
              TiltSmoothTime = 0.25f, TiltMaxSpeed = 1000;
        FIELDS(SmoothDampParams, PositionSmoothTime, PositionMaxSpeed, RotationSmoothTime, LensShiftSmoothTime,
               LensShiftMaxSpeed, FocalLengthSmoothTime, FocalLengthMaxSpeed, TiltSmoothTime, TiltMaxSpeed)
    };
    // Keep one for each movement and start a fresh one after a jump, or the old speed carries over
    // into the new movement.
    struct SmoothDampState {
        Vec3 PosVelocity{0};
        Vec2 LensShiftVelocity{0};
        float FocalLengthVelocity = 0, TiltVelocity = 0;
    };
    static CameraLocationKeyframe SmoothDamp(const CameraLocationKeyframe& current,
                                             const CameraLocationKeyframe& target, const SmoothDampParams& params,
                                             SmoothDampState& state, float dt);
};

// Keyframes are compared by pointer, so two places with equal values are still two different
// entries.
class PhotoModeSequence {
public:
    using Keyframe = std::shared_ptr<PhotoModeKeyframe>;
    // Raised after the list has changed: in a removal handler, IndexOf already gives -1 for the
    // keyframe.
    Event<Keyframe> OnKeyframeAdded, OnKeyframeRemoved;
    Event<> OnKeyframesMoved;
    ::EasingFunction EasingMode = EasingFunction::Linear;
    // Only stored here; neither Bake nor Evaluate applies it.
    float PlaySpeed = 1;

    // Refers to the live list, so do not add or remove keyframes while looping over it.
    const std::vector<Keyframe>& Keyframes() const { return _keyframes; }
    int IndexOf(const Keyframe& keyframe) const;  // -1 where it is not in it
    bool HasPlaces() const;                       // not only cuts
    void AddKeyframe(Keyframe keyframe);
    // Raises no event for a keyframe that is not in the list.
    void RemoveKeyframe(const Keyframe& keyframe);
    void Clear();
    void MoveKeyframeLeft(const Keyframe& keyframe) { Move(keyframe, -1); }
    void MoveKeyframeRight(const Keyframe& keyframe) { Move(keyframe, 1); }

private:
    // Swaps two entries, which equals a move only because the callers pass -1 or 1.
    void Move(const Keyframe& keyframe, int places);
    std::vector<Keyframe> _keyframes;
};

// Places that follow each other without a cut, joined by a curve.
struct CameraTrack {
    float TotalLength = 0;                       // metres
    std::vector<CameraLocationKeyframe> Points;  // evenly along the way

    // Gives one track for each run of places between cuts, and none if there are no places. A
    // track shorter than minTrackDistance is given that length.
    static std::vector<CameraTrack> Bake(const PhotoModeSequence& sequence, float minTrackDistance);
    struct Place {
        CameraLocationKeyframe At;
        // True once the distance reaches TotalLength; At is then the last point.
        bool IsFinished = false;
    };
    Place Evaluate(float distance, EasingFunction easing) const;  // of a track with points
};
