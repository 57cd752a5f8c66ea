// A trick that the car is doing, with its points. It stays for a moment once it has ended, well or badly.
#pragma once
#include "cars/tricks/TrickState.h"
#include "engine/controls/Slider.h"
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/Label.h"

class TrickListDisplayEntry final : public Component {
public:
    enum class State { Active, Ending, Ended };

    void SetOrUpdateTrickState(const TrickState& state);
    void UpdateUi() const;
    int GetTrickId() const { return _lastTrickState.Id; }
    float GetScore() const { return _lastTrickState.Score; }
    float GetQuality() const { return _lastTrickState.Quality; }
    State GetState() const { return _state; }
    FIELDS(TrickListDisplayEntry, _onEndedSuccessfully, _onEndedFailure, _trickNameLabel, _trickScoreLabel,
           _trickPhaseLabel, _trickStateLabel, _trickQualitySlider)

private:
    Task<> End(Ref<AnimationSequence> animation);

    Ref<AnimationSequence> _onEndedSuccessfully, _onEndedFailure;
    Ref<Label> _trickNameLabel, _trickScoreLabel, _trickPhaseLabel, _trickStateLabel;  // any may be missing
    Ref<Slider> _trickQualitySlider;
    Ref<TrickDefinition> _trickDefinition;
    State _state = State::Active;
    TrickState _lastTrickState;
};
ENUM_NAMES(TrickListDisplayEntry::State, Active, Ending, Ended)
