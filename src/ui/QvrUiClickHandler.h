// What reacts to a tap that was no drag: list entries, map icons, chat bubbles. A press that turned into a scroll of
// the list around it never counts.
#pragma once
#include "engine/controls/Pointer.h"

class IQvrUiClickHandler : public IPointerClickHandler, public IPointerUpHandler, public IPointerDownHandler {
public:
    virtual void OnQvrClick() = 0;
    void OnPointerClick(PointerEvent& pointer) override {
        if (!pointer.dragging) OnQvrClick();
    }
    void OnPointerUp(PointerEvent&) override {}
    void OnPointerDown(PointerEvent&) override {}
};
