/*
 * Follows one trick from its first state to the end of its closing animation. Each new state is
 * stored and written to whichever labels and slider exist, and a completed or cancelled phase
 * starts the matching animation. The entry's own state moves only forwards, from Active through
 * Ending to Ended.
 */
#include "hud/controls/TrickListDisplayEntry.h"

#include "foundation/EnumUtility.h"
#include "foundation/ui/TextLocalizer.h"
#include "foundation/ui/UiAnimationUtility.h"

REGISTER_TYPE(TrickListDisplayEntry);

void TrickListDisplayEntry::SetOrUpdateTrickState(const TrickState& state) {
    _lastTrickState = state;
    // The definition and the name come from the first state alone. Later states change just the
    // score, phase and quality.
    if (!_trickDefinition) {
        _trickDefinition = state.TrickDefinition;
        if (_trickNameLabel) TextLocalizerUtility::Localize(*_trickNameLabel, _trickDefinition->Name);
    }
    const bool isCompleted = state.Phase == TrickPhase::Completed;
    // Requiring Active lets the ending start once, even if the finished phase is reported again.
    if ((isCompleted || state.Phase == TrickPhase::Cancelled) && _state == State::Active) {
        _state = State::Ending;
        End(isCompleted ? _onEndedSuccessfully : _onEndedFailure).Forget();
    }
    UpdateUi();
}

Task<> TrickListDisplayEntry::End(Ref<AnimationSequence> animation) {
    co_await UiAnimationUtility::PlaySmoothlyAsync(*animation, DestroyToken());
    // Reached only after the animation has been awaited, so Ended tells a reader of GetState that
    // it is over.
    _state = State::Ended;
}

void TrickListDisplayEntry::UpdateUi() const {
    const auto show = [](const Ref<Label>& label, auto text) {
        if (label) label->SetText(std::string(text()));
    };
    show(_trickScoreLabel, [&] { return Culture::Current().FormatNumber(_lastTrickState.Score, "N0"); });
    show(_trickPhaseLabel, [&] { return EnumUtility::NameOf(_lastTrickState.Phase); });
    show(_trickStateLabel, [&] { return EnumUtility::NameOf(_state); });
    if (_trickQualitySlider) _trickQualitySlider->SetValue(_lastTrickState.Quality);
}
