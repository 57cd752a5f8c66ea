// Tells a driver who has lost the way what is wrong.
#pragma once
#include "driving/RacePathEntityTracker.h"
#include "foundation/LocalizedString.h"
#include "ui/IntroOutroAnimationState.h"

class Label;

class TrackingProblemDisplay final : public Component {
public:
    void SetTrackingProblem(TrackingProblem problem);  // in every frame, if that is easier
    bool IsShowing() const { return _lastTrackingProblem != TrackingProblem::None; }

    void Awake() override { _showAnim.InitToState(IsShowing()); }
    FIELDS(TrackingProblemDisplay, _showAnim, _trackingProblemText, _missedCheckpoint, _outOfLeashRange,
           _notProgressing)

private:
    IntroOutroAnimationState _showAnim;
    Ref<Label> _trackingProblemText;
    Ref<LocalizedString> _missedCheckpoint, _outOfLeashRange, _notProgressing;
    TrackingProblem _lastTrackingProblem = TrackingProblem::None;
};
