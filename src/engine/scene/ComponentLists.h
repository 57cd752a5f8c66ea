// The components that want to be called each frame, in the order in which they were enabled.
#pragma once
#include <vector>

#include "engine/scene/Component.h"

class ComponentLists {
public:
    static void Add(Component& component);
    static void Remove(Component& component);
    static void RunStarts();
    static void RunFixedUpdates();
    static void RunUpdates();
    static void RunLateUpdates();
    // The end of a frame: what was destroyed in it goes.
    static void Bury(Object& object);
    static void FreeBuried();

private:
    enum Kind { Fixed, Normal, Late };
    static void Run(Kind kind, void (Component::*callback)());
};
