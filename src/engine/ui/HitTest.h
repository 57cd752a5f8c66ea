// What a pointer finds at a point of the screen.
#pragma once
#include <vector>

#include "engine/scene/SceneObject.h"

// Decides whether a point may be hit at all, for all that lies below its object.
class IRaycastFilter {
public:
    virtual bool IsRaycastLocationValid(Vec2 screenPoint) const = 0;
};

class HitTest {
public:
    static std::vector<SceneObject*> All(Vec2 screenPoint);  // the topmost first
    static SceneObject* Topmost(Vec2 screenPoint);
};
