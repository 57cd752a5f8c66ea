#include "hud/widgets/TrackingProblemDisplay.h"

#include "engine/ui/Label.h"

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
