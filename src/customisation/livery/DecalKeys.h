// On the surface that moves the decal: the arrows do it, too, once it has been pressed, by Enter or the mouse, until
// Enter lets it go. The mouse's wheel sizes the decal.
#pragma once
#include "engine/controls/Focus.h"
#include "engine/controls/Pointer.h"

class DecalKeys final : public FocusSteps, public IPointerClickHandler, public IScrollHandler {
public:
    Vec2 TakeMove() { return std::exchange(_move, Vec2{0}); }  // metres
    float TakeSize() { return std::exchange(_size, 1.0f); }    // by which it grows

    bool Take(const Selectable& from, Vec2 direction) override;
    void OnPointerClick(PointerEvent& pointer) override { _isHeld = !pointer.IsKey() || !_isHeld; }
    void OnScroll(PointerEvent& pointer) override;
    FIELDS(DecalKeys)

private:
    bool _isHeld = true;
    Vec2 _move{0};
    float _size = 1;
};
