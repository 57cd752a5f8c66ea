// A part of a view that comes and goes, with an animation for each way. SetState costs nothing while nothing changes:
// call it every frame with a condition.
#pragma once
#include "engine/tween/AnimationSequence.h"

class IntroOutroAnimationState {
public:
    Ref<AnimationSequence> Intro, Outro;

    bool Showing() const { return _showing; }  // as last asked for
    bool Animating() const { return (Intro && Intro->IsPlaying()) || (Outro && Outro->IsPlaying()); }
    void InitToState(bool showing);  // at once, also when it is in that state already
    void SetState(bool showing);
    FIELDS(IntroOutroAnimationState, Intro, Outro)

private:
    AnimationSequence* Change(bool showing);
    bool _showing = false;
};
