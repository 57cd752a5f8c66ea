// Fires once when it has been held long enough: with a finger, the gamepad's south button, or Escape where that is not
// the device's back key. A partial hold drains as fast as it filled.
#pragma once
#include "engine/controls/Slider.h"
#include "engine/core/Event.h"
#include "engine/tween/AnimationSequence.h"

class QvrHoldToSkipButton final : public Component, public IPointerUpHandler, public IPointerDownHandler {
public:
    Event<> OnSkip;

    void OnPointerUp(PointerEvent& pointer) override;
    void OnPointerDown(PointerEvent& pointer) override;
    void Awake() override;
    void Update() override;
    FIELDS(QvrHoldToSkipButton, _holdToSkipTime, _disengagedAnim, _engagedAnim, _triggeredAnim, _skipProgressBar)

private:
    bool IsHeld() const;
    float _holdToSkipTime = 1;
    Ref<AnimationSequence> _disengagedAnim, _engagedAnim, _triggeredAnim;
    Ref<Slider> _skipProgressBar;
    std::vector<Ref<PointerEvent>> _activePointers;
    bool _wasEngaged = false, _triggered = false;
    float _progress = 0;
};
