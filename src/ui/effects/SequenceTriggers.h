// Play a view's animations when something happens to it.
#pragma once
#include "engine/controls/Selectable.h"
#include "ui/IntroOutroAnimationState.h"

// Each time its object becomes active, once the layout is done.
class PlaySequenceOnEnablePostLateUpdate final : public Component {
public:
    void Awake() override { _animationSequence = Owner().GetComponent<AnimationSequence>(); }
    void OnEnable() override;
    FIELDS(PlaySequenceOnEnablePostLateUpdate)

private:
    Ref<AnimationSequence> _animationSequence;
};

// While the control on its object, or above it, is held pressed.
class PlaySequenceWhenSelected final : public Component {
public:
    IntroOutroAnimationState SelectDeselectAnimation;
    void Awake() override;
    void Update() override;
    FIELDS(PlaySequenceWhenSelected, SelectDeselectAnimation)

private:
    Ref<Selectable> _target;
};
