#include "engine/tween/AnimationSteps.h"

REGISTER_TYPE(FadeStep);
REGISTER_TYPE(MoveStep);
REGISTER_TYPE(ScaleStep);
REGISTER_TYPE(TurnStep);
REGISTER_TYPE(SizeStep);
REGISTER_TYPE(ColourStep);
REGISTER_TYPE(SetActiveStep);

void SetActiveStep::AddTweenToSequence(Sequence& sequence) {
    if (!Target) return;
    if (!_initial) _initial = Target->ActiveSelf();
    Sequence change;
    change.AppendCallback([target = Target, isActive = IsActive] {
        if (target) target->SetActive(isActive);
    });
    Add(change, sequence);
}

void SetActiveStep::ResetToInitialState() {
    if (Target && _initial) Target->SetActive(*_initial);
}
