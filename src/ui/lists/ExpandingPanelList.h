// Panels side by side, of which one is expanded. The player changes it with a swipe, or by a tap on the left or the
// right half.
#pragma once
#include "engine/controls/Pointer.h"
#include "engine/core/Event.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Layout.h"

class ExpandingPanel final : public Component {
public:
    Ref<::LayoutElement> LayoutElement;
    Ref<CanvasGroup> RootCanvasGroup, ActiveContentCanvasGroup;
    Ref<RectTransform> ExpandedWidthReceiver;  // may be absent
    FIELDS(ExpandingPanel, LayoutElement, RootCanvasGroup, ActiveContentCanvasGroup, ExpandedWidthReceiver)
};

class ExpandingPanelList final : public Component,
                                 public IPointerDownHandler,
                                 public IPointerUpHandler,
                                 public IBeginDragHandler,
                                 public IDragHandler,
                                 public IEndDragHandler,
                                 public IPointerClickHandler {
public:
    std::vector<Ref<ExpandingPanel>> Panels;
    float BaseFlexibleWidth = 0;              // of a collapsed one
    float FlexbileWidthPerPanelForShown = 0;  // what the expanded one gets on top, for each panel in the list
    float RootAlphaWhenNotShowing = 0, RootAlphaWhenShowing = 0;
    float DragSensitivity = 0;
    float DragThresholdToTriggerPanelChange = 0.15f;  // in panels
    float PanelChangeRate = 0;
    Event<int> PanelChange;

    int PanelCount() const { return int(Panels.size()); }
    bool IsShowingPanel() const { return _isShowingPanel; }
    int GetShowingPanelIndex() const { return _panelBeingShown; }
    void ShowPanel(int index, bool instant);
    void SkipAnimations() { Refresh(true); }

    void OnPointerDown(PointerEvent&) override {}
    void OnPointerUp(PointerEvent&) override {}
    void OnBeginDrag(PointerEvent& pointer) override;
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent& pointer) override;
    void OnPointerClick(PointerEvent& pointer) override;
    void Awake() override { Refresh(true); }
    void Update() override;
    void LateUpdate() override { Refresh(false); }
    FIELDS(ExpandingPanelList, Panels, BaseFlexibleWidth, FlexbileWidthPerPanelForShown, RootAlphaWhenNotShowing,
           RootAlphaWhenShowing, DragSensitivity, DragThresholdToTriggerPanelChange, PanelChangeRate)

private:
    void Refresh(bool instant);
    void FindWidestPanel();
    bool _isShowingPanel = false;
    int _panelBeingShown = 0;
    float _position = 0;   // in panels
    float _dragDelta = 0;  // likewise
    float _maxWidth = 1;
    bool _maxWidthSettled = false;
    Ref<PointerEvent> _activeTouch;
};
