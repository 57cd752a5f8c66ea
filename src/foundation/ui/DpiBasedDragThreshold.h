// How far a finger moves before it drags, in inches, so that it feels alike on every screen.
#pragma once
#include <algorithm>
#include <cmath>

#include "engine/controls/EventSystem.h"
#include "engine/input/Devices.h"

class DpiBasedDragThreshold final : public Component {
public:
    float MovementInchesToTriggerDrag = 0;
    int MinimumPixelDragThreshold = 0;

    void Awake() override {
        const auto pixels = int(std::lrint(MovementInchesToTriggerDrag * Devices::DotsPerInch()));
        EventSystem::SetPixelDragThreshold(std::max(pixels, MinimumPixelDragThreshold));
    }
    FIELDS(DpiBasedDragThreshold, MovementInchesToTriggerDrag, MinimumPixelDragThreshold)
};
