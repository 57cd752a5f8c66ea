#include "engine/tween/AnimationSequence.h"

#include <ranges>

REGISTER_TYPE(AnimationSequence);

std::string AnimationStep::GetDisplayNameForEditor(int index) const {
    return std::to_string(index) + ". " + DisplayName();
}

void AnimationStep::Add(Tween tween, Sequence& sequence) const {
    tween.SetDelay(delay);
    if (flow == Flow::Join)
        sequence.Join(tween);
    else
        sequence.Append(tween);
}

Sequence AnimationSequence::GenerateSequence() {
    Sequence sequence;
    for (const auto& step : Steps) {
        if (step) step->AddTweenToSequence(sequence);
    }
    sequence.SetLoops(Loops, IsPingPong).SetClock(UsesGameTime ? Clock::Scaled : Clock::Unscaled);
    return sequence;
}

void AnimationSequence::Play(std::function<void()> onDone) {
    Kill();
    _playing = GenerateSequence();
    if (onDone) _playing.OnComplete(std::move(onDone));
    _playing.Play();
}

void AnimationSequence::ResetToInitialState() {
    Kill();
    for (const auto& step : Steps | std::views::reverse)
        if (step) step->ResetToInitialState();
}
