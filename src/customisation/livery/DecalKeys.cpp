/*
 * Gathers scrolling as one factor, 1.05 for each unit up, until TakeSize resets it.
 */
#include "customisation/livery/DecalKeys.h"

#include <cmath>

REGISTER_TYPE(DecalKeys);

void DecalKeys::OnScroll(PointerEvent& pointer) {
    constexpr float step = 1.05f;
    _size *= std::pow(step, pointer.scroll.y);
}
