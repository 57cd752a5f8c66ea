/*
 * Changes state by killing both animations before playing one, so they never run against each
 * other.
 */
#include "ui/IntroOutroAnimationState.h"

// Stops both, starts the one that leads to the state.
AnimationSequence* IntroOutroAnimationState::Change(bool showing) {
    _showing = showing;
    if (Intro) Intro->Kill();
    if (Outro) Outro->Kill();
    auto* sequence = showing ? Intro.Get() : Outro.Get();
    if (sequence) sequence->Play();
    return sequence;
}

void IntroOutroAnimationState::InitToState(bool showing) {
    if (auto* sequence = Change(showing)) sequence->Complete();
}

void IntroOutroAnimationState::SetState(bool showing) {
    // Compares with the last request, so repeated calls don't restart an intro still running.
    if (showing != _showing) Change(showing);
}
