// Questions and operations on the interface that every screen has.
#pragma once
#include "engine/controls/ScrollRect.h"
#include "engine/controls/Selectable.h"
#include "engine/core/Waits.h"

enum class CentrePoint { TopLeft, Centre, BottomRight };
ENUM_NAMES(CentrePoint, TopLeft, Centre, BottomRight)

class UiUtilities {
public:
    // The frame lays out every canvas once, just before this wait ends.
    static Task<> ForceUpdateCanvasesOncePerFrame(CancelToken ct = {}) { return EndOfFrame(std::move(ct)); }

    // Scrolls until the child stands at that end or in the middle of the view, or as near as the content allows.
    // Whoever drags the view in the meantime has it.
    static void CentreOn(ScrollRect& scrollRect, Component& child, CentrePoint centrePoint, bool instant,
                         CancelToken ct = {});

    static bool IsDragging(const ScrollRect& scrollRect) { return scrollRect.IsDragging(); }
    static bool IsPressed(const Selectable& control) { return control.IsPressed(); }
};
