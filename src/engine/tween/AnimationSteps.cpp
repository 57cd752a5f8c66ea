#include "engine/tween/AnimationSteps.h"

REGISTER_TYPE(FadeStep);
REGISTER_TYPE(MoveStep);
REGISTER_TYPE(ScaleStep);
REGISTER_TYPE(TurnStep);
REGISTER_TYPE(SizeStep);
REGISTER_TYPE(FillStep);
REGISTER_TYPE(ColourStep);
REGISTER_TYPE(SetActiveStep);
REGISTER_TYPE(CallbackStep);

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

void CallbackStep::AddTweenToSequence(Sequence& sequence) {
    Sequence call;
    call.AppendCallback([player = player, name = Name] {
        if (player) player->OnCallback.Raise(name);
    });
    Add(call, sequence);
}
