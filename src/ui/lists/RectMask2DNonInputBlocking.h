// Cuts what is drawn outside its rectangle, but lets pointers reach it: for rows whose ends hang over.
#pragma once
#include "engine/ui/Mask.h"

class RectMask2DNonInputBlocking final : public RectMask2D {
public:
    bool IsRaycastLocationValid(Vec2) const override { return true; }
    FIELDS_OF_DERIVED(RectMask2DNonInputBlocking, RectMask2D)
};
