// A window onto a larger rectangle, which fingers, the wheel and code move behind it.
#pragma once
#include "engine/controls/Pointer.h"
#include "engine/core/Event.h"
#include "engine/ui/RectTransform.h"

class ScrollRect final : public Component,
                         public IPotentialDragHandler,
                         public IBeginDragHandler,
                         public IDragHandler,
                         public IEndDragHandler,
                         public IScrollHandler {
public:
    Ref<RectTransform> Content, Viewport;  // without a viewport its own rectangle counts
    bool Horizontal = true, Vertical = true;
    float Elasticity = 0.1f;          // how slowly it springs back from beyond the ends; 0 stops it there
    float DecelerationRate = 0.135f;  // the share of its speed that is left after a second
    float ScrollSensitivity = 120;    // units for each step of a wheel

    // 0 to 1, from the left and from the bottom. 0 where the content is no larger than the viewport.
    Vec2 NormalisedPosition() const;
    float HorizontalNormalisedPosition() const { return NormalisedPosition().x; }
    float VerticalNormalisedPosition() const { return NormalisedPosition().y; }
    void SetHorizontalNormalisedPosition(float position);
    void SetVerticalNormalisedPosition(float position);
    Vec2 Velocity() const { return _velocity; }  // units a second
    void SetVelocity(Vec2 velocity) { _velocity = velocity; }
    void StopMovement() { _velocity = _wayLeft = Vec2{0}; }
    bool IsDragging() const { return _isDragging; }
    RectTransform& View() const;
    void Reveal(const RectTransform& part);  // scrolls as far as it must to show a part of its content
    bool Step(Vec2 direction);               // scrolls on by a part of the view; false at its end

    Event<Vec2> OnValueChanged;  // the normalised position, once a frame in which it changed

    void OnInitializePotentialDrag(PointerEvent& pointer) override;
    void OnBeginDrag(PointerEvent& pointer) override;
    void OnDrag(PointerEvent& pointer) override;
    void OnEndDrag(PointerEvent& pointer) override;
    void OnScroll(PointerEvent& pointer) override;
    void LateUpdate() override;
    void OnDisable() override;
    FIELDS(ScrollRect, Content, Viewport, Horizontal, Vertical, Elasticity, DecelerationRate, ScrollSensitivity)

private:
    Rect ContentInView() const;
    Vec2 Overshoot(Vec2 move) const;
    Vec2 _velocity{0}, _dragStart{0}, _contentStart{0}, _lastContent{0}, _lastValue{0};
    Vec2 _wayLeft{0};  // to what it is to reveal
    bool _isDragging = false;
};
