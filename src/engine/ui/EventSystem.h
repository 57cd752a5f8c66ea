// Leads pointers, keys and gamepads to the interface, first thing in a frame.
#pragma once
#include <vector>

#include "engine/ui/Pointer.h"

class Selectable;

class EventSystem {
public:
    // How many pixels a press may move before it counts as a drag.
    static int PixelDragThreshold();
    static void SetPixelDragThreshold(int pixels);

    // What a pointer finds at a point of the screen, the topmost first.
    static std::vector<SceneObject*> RaycastAll(Vec2 screenPoint);
    static SceneObject* Raycast(Vec2 screenPoint);
    static std::vector<PointerEvent*> Pointers();  // that are pressed now
    static bool IsOverInterface(Vec2 screenPoint) { return Raycast(screenPoint) != nullptr; }

    // The control that the keyboard or the gamepad is on. It shows its focus only while one of them leads.
    static Selectable* Selected();
    static void Select(Selectable* control);
    static bool ShowsFocus();

    static void Update();
    static void Reset();  // forgets all presses

private:
    static void Press(PointerEvent& pointer);
    static void Move(PointerEvent& pointer, Vec2 position);
    static void Release(PointerEvent& pointer, bool isCancelled);
    static void Navigate();
};
