// What a child of a layout group wants in one direction, and what it gets of the room.
#pragma once
#include <algorithm>

#include "engine/ui/Layout.h"

struct ChildSizes {
    float min = 0, preferred = 0, flexible = 0;

    // One that the group does not control keeps its size; one that expands takes its share of spare room.
    static ChildSizes Of(const RectTransform& child, int axis, bool isControlled, bool isExpanded);
    // How far between the smallest and the preferred sizes a group of this size lies, from 0 to 1.
    static float TowardsPreferred(float size, float min, float preferred) {
        return preferred > min ? std::clamp((size - min) / (preferred - min), 0.0f, 1.0f) : 0;
    }
    float At(float towardsPreferred, float share) const {
        return min + (preferred - min) * towardsPreferred + flexible * share;
    }
};
