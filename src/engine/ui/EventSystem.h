// Leads fingers and mouse buttons to the interface, first thing in a frame. What keys do there stands in Focus.h.
#pragma once
#include <vector>

#include "engine/ui/Pointer.h"

class EventSystem {
public:
    // How many pixels a press may move before it counts as a drag.
    static int PixelDragThreshold();
    static void SetPixelDragThreshold(int pixels);

    // What a pointer finds at a point of the screen, the topmost first.
    static std::vector<SceneObject*> RaycastAll(Vec2 screenPoint);
    static SceneObject* Raycast(Vec2 screenPoint);
    static std::vector<PointerEvent*> Pointers();  // that are pressed now

    static void Update();
    static void Reset();  // forgets all presses

    // A key presses the middle of an object, as a finger would, until it is let go.
    static void PressByKey(SceneObject& object, Vec2 screenPoint);
    static void ReleaseKey(bool isCancelled);

private:
    static void Press(PointerEvent& pointer);
    static void Move(PointerEvent& pointer, Vec2 position);
    static void Release(PointerEvent& pointer, bool isCancelled);
};
