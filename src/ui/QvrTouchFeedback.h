// The bounce of a button under a finger: it shrinks while pressed and springs back. Its touch area keeps its place
// meanwhile, and a little more, so that a finger that stays still never leaves the shrinking button.
#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/controls/Pointer.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"

class QvrTouchFeedbackConfig final : public DataAsset {
public:
    float DownDelay = 0;  // seconds
    float DownScale = 0.1f;
    Easing DownEase = Ease::OutCubic;
    float DownDuration = 0.25f;
    Easing UpEase = Ease::OutBack;
    float UpDuration = 0.25f;
    bool CancelOnDrag = false;
    FIELDS(QvrTouchFeedbackConfig, DownDelay, DownScale, DownEase, DownDuration, UpEase, UpDuration, CancelOnDrag)
};

class QvrTouchFeedback final : public Component, public IPointerDownHandler, public IPointerUpHandler {
public:
    Ref<QvrTouchFeedbackConfig> Config;  // nothing happens without one
    Ref<SceneObject> FeedbackTarget;     // otherwise its own object
    float AdditionalRaycastPaddingWhenPressed = 20;

    void OnPointerDown(PointerEvent& pointer) override;
    void OnPointerUp(PointerEvent& pointer) override;
    void Update() override;
    void OnDisable() override;
    void OnDestroy() override { _lastTweener.Kill(); }
    FIELDS(QvrTouchFeedback, Config, FeedbackTarget, AdditionalRaycastPaddingWhenPressed)

private:
    SceneObject& Target() const { return FeedbackTarget ? *FeedbackTarget : Owner(); }
    void GiveAreaBack();
    Tween ScaleTo(float scale, float seconds, const Easing& ease) const;
    Tween _lastTweener;
    bool _down = false;
    Ref<SceneObject> _activeAnimationTarget;
    Ref<Graphic> _activePointerGraphic;
    Vec4 _activePointerGraphicOriginalRaycastPadding{0};
};
