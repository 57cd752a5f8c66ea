// Layers as authored: content names them, ["Drivable", "Wall"]. Used as a mask.
#pragma once
#include "engine/scene/SceneObject.h"

struct LayerSet {
    LayerMask Mask = 0;

    constexpr LayerSet() = default;
    constexpr LayerSet(LayerMask mask) : Mask(mask) {}
    constexpr operator LayerMask() const { return Mask; }
    FIELDS(LayerSet, Mask)
};
