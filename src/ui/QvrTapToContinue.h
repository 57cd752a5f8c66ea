// Asks for a tap, and waits for the first one.
#pragma once
#include "engine/controls/Pointer.h"
#include "engine/core/Event.h"
#include "engine/tween/AnimationSequence.h"

class QvrTapToContinue final : public Component, public IPointerClickHandler {
public:
    // Ends with the tap, while the outro still plays. Throws while an earlier showing is not over.
    Task<> Show(CancelToken ct);
    void Continue();  // as a tap does

    void OnPointerClick(PointerEvent&) override { Continue(); }
    void Awake() override;
    FIELDS(QvrTapToContinue, _introAnimation, _loopAnimation, _outroAnimation)

private:
    Task<> Leave(CancelToken ct);
    Ref<AnimationSequence> _introAnimation, _loopAnimation, _outroAnimation;
    Event<> _onContinue;
    bool _triggered = false, _running = false;
};
