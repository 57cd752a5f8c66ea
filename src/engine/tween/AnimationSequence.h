// An authored animation: steps on one time line, played on a screen's or widget's own parts.
//
//   { "type": "AnimationSequence", "Steps": [
//       { "type": "FadeStep", "Target": ".", "From": 0, "To": 1, "Duration": 0.28, "Ease": "OutCubic" },
//       { "type": "MoveStep", "Target": ".", "From": [-64, 0], "Duration": 0.28, "Ease": "OutCubic", "Flow": "Join" } ]
//       }
#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

class AnimationSequence;

class AnimationStep {
public:
    enum class Flow { Append, Join };  // after all that came before, or together with the step before

    float delay = 0;  // seconds
    Flow flow = Flow::Append;

    virtual ~AnimationStep() = default;
    virtual std::string DisplayName() const = 0;
    virtual void AddTweenToSequence(Sequence& sequence) = 0;
    virtual void ResetToInitialState() {}
    virtual std::string GetDisplayNameForEditor(int index) const;
    FIELDS(AnimationStep, delay, flow)

protected:
    // Puts what the step does into the sequence, with its delay and flow.
    void Add(Tween tween, Sequence& sequence) const;
};
ENUM_NAMES(AnimationStep::Flow, Append, Join)

class AnimationSequence final : public Component {
public:
    std::vector<std::unique_ptr<AnimationStep>> Steps;
    int Loops = 1;  // -1: until it is stopped
    bool IsPingPong = false;
    bool UsesGameTime = false;  // otherwise it runs on while the game is paused

    // From the start. Its first frame shows at once. An empty sequence ends with the next frame.
    void Play(std::function<void()> onDone = {});
    void Pause() { _playing.Pause(); }
    void Resume() { _playing.Play(); }
    void Kill() { _playing.Kill(); }                                                // stops where it is
    void Complete(bool withCallbacks = true) { _playing.Complete(withCallbacks); }  // the end state, now
    bool IsPlaying() const { return _playing.IsPlaying(); }
    Task<> Ended(CancelToken token = {}) const { return _playing.Ended(std::move(token)); }  // complete or killed
    void ResetToInitialState();

    // The whole of it, to be put into another sequence.
    Sequence GenerateSequence();

    void OnDestroy() override { Kill(); }
    FIELDS(AnimationSequence, Steps, Loops, IsPingPong, UsesGameTime)

private:
    Tween _playing;
};
