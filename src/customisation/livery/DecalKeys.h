// On the surface that moves the decal: the arrows do it, too, and the mouse's wheel sizes the decal.
#pragma once
#include "customisation/livery/ArrowHandle.h"

class DecalKeys final : public ArrowHandle, public IScrollHandler {
public:
    float TakeSize() { return std::exchange(_size, 1.0f); }  // by which it grows
    void OnScroll(PointerEvent& pointer) override;
    FIELDS_OF_DERIVED(DecalKeys, ArrowHandle)

private:
    float _size = 1;
};
