// Keeps a list that scrolls sideways from resting inside marked ranges: it eases to their nearer edge, once after each
// drag.
#pragma once
#include "engine/controls/ScrollRect.h"
#include "engine/tween/Tween.h"

class UiScrollDeadZone final : public Component, public IBeginDragHandler {
public:
    void OnBeginDrag(PointerEvent& pointer) override;
    void Update() override;
    FIELDS(UiScrollDeadZone, _deadZones, _scrollRect)

private:
    Task<> SnapTo(float offset);
    std::vector<Ref<RectTransform>> _deadZones;
    Ref<ScrollRect> _scrollRect;
    bool _snapped = false;
    Tween _activeTweener;
};
