// Decides where an object lies in its parent, in place of a position of its own: a rectangle of the interface.
#pragma once
#include "engine/math/Math.h"

class Placement {
public:
    // Asked once after each change. The parent's pose is known by then.
    virtual Vec3 LocalPosition() = 0;
    // Somebody gave the object a local position.
    virtual void MoveTo(Vec3 localPosition) = 0;
    // It was turned or scaled in its parent.
    virtual void ShapeChanged() {}
    // Its world pose is no longer what it was when it was last asked for.
    virtual void PoseChanged() {}

protected:
    ~Placement() = default;
};
