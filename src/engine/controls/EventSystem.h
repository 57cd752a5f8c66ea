// Leads fingers and mouse buttons to the interface, first thing in a frame. What keys do there stands in Focus.h.
#pragma once
#include <vector>

#include "engine/controls/Pointer.h"

class EventSystem {
public:
    // How many pixels a press may move before it counts as a drag.
    static int PixelDragThreshold();
    static void SetPixelDragThreshold(int pixels);

    static std::vector<PointerEvent*> Pointers();  // that are pressed now, a key of the focus too

    // A view that leaves: it takes no more presses, and those that it had end without a click.
    static void Close(SceneObject& view);

    static void Update();
    static void Reset();  // forgets all presses
};
