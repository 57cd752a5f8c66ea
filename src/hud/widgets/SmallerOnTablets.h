// Tablets are larger in the hand: what lies over a drive takes less of their screens. It belongs on the object of a
// view's canvas.
#pragma once
#include "engine/scene/Component.h"

class SmallerOnTablets final : public Component {
public:
    void Awake() override;  // after the CanvasManager has set the scale
    FIELDS(SmallerOnTablets)
};
