#include "customisation/livery/DecalKeys.h"

#include <cmath>

#include "engine/controls/Selectable.h"

REGISTER_TYPE(DecalKeys);

bool DecalKeys::Take(const Selectable& from, Vec2 direction) {
    constexpr float step = 0.01f;
    if (!_isHeld || &from.Owner() != &Owner()) return false;
    _move += step * direction;
    return true;
}

void DecalKeys::OnScroll(PointerEvent& pointer) {
    constexpr float step = 1.05f;
    _size *= std::pow(step, pointer.scroll.y);
}
