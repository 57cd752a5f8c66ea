// Tells a driver who has lost the way what is wrong, and points to where it goes on.
#pragma once
#include "driving/RacePathEntityTracker.h"
#include "foundation/LocalizedString.h"
#include "ui/IntroOutroAnimationState.h"

class Label;

class TrackingProblemDisplay final : public Component {
public:
    void SetTrackingProblem(TrackingProblem problem);                      // in every frame, if that is easier
    void PointAlong(std::function<Vec3()> way) { _way = std::move(way); }  // in the world, seen from the car
    bool IsShowing() const { return _lastTrackingProblem != TrackingProblem::None; }

    void Awake() override { _showAnim.InitToState(IsShowing()); }
    void LateUpdate() override;
    FIELDS(TrackingProblemDisplay, _showAnim, _trackingProblemText, _arrow, _missedCheckpoint, _outOfLeashRange,
           _notProgressing)

private:
    IntroOutroAnimationState _showAnim;
    Ref<Label> _trackingProblemText;
    Ref<SceneObject> _arrow;
    std::function<Vec3()> _way;
    Ref<LocalizedString> _missedCheckpoint, _outOfLeashRange, _notProgressing;
    TrackingProblem _lastTrackingProblem = TrackingProblem::None;
};
