/*
 * Turns events into animations: one component queues its sequence whenever it is enabled, the
 * other passes on each frame whether its control is pressed. Awake finds the sequence or control
 * first; without it nothing is played.
 */
#include "ui/effects/SequenceTriggers.h"

#include "foundation/ui/UiAnimationUtility.h"
#include "foundation/ui/UiUtilities.h"

REGISTER_TYPE(PlaySequenceOnEnablePostLateUpdate);
REGISTER_TYPE(PlaySequenceWhenSelected);

void PlaySequenceOnEnablePostLateUpdate::OnEnable() {
    if (_animationSequence) UiAnimationUtility::QueueIntroAnimation(Owner(), *_animationSequence);
}

void PlaySequenceWhenSelected::Awake() {
    _target = Owner().GetInParents<Selectable>();
    SelectDeselectAnimation.InitToState(false);
}

void PlaySequenceWhenSelected::Update() {
    if (_target) SelectDeselectAnimation.SetState(UiUtilities::IsPressed(*_target));
}
