#include "hud/widgets/TrackingProblemDisplay.h"

#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "foundation/VectorUtility.h"

REGISTER_TYPE(TrackingProblemDisplay);

void TrackingProblemDisplay::SetTrackingProblem(TrackingProblem problem) {
    if (problem == _lastTrackingProblem) return;
    _lastTrackingProblem = problem;
    _showAnim.SetState(IsShowing());
    if (!IsShowing()) return;  // it leaves with the text that it has
    _trackingProblemText->SetText(TextOf(problem == TrackingProblem::MissedCheckpoint  ? _missedCheckpoint
                                         : problem == TrackingProblem::OutOfLeashRange ? _outOfLeashRange
                                                                                       : _notProgressing));
}

// Up is ahead, as on the minimap.
void TrackingProblemDisplay::LateUpdate() {
    const auto* camera = Camera::Main();
    if (!IsShowing() || !_way || !camera) return;
    const float turn =
        SignedAngle(VectorUtility::ZeroY(camera->Owner().ForwardAxis()), VectorUtility::ZeroY(_way()), Up);
    _arrow->SetLocalRotation(FromEuler({0, 0, -turn}));
}
