// Leans a graphic to one side. The area that takes touches grows with it.
#pragma once
#include "engine/ui/Graphic.h"

enum class SkewDirection { Horizontal, Vertical };
ENUM_NAMES(SkewDirection, Horizontal, Vertical)

class Skew final : public Component, public IMeshModifier {
public:
    void ModifyMesh(UiMesh& mesh) override;
    FIELDS(Skew, _amount, _driveRaycastPadding, _raycastPaddingHorizontal, _raycastPaddingVertical, _direction)

private:
    static constexpr float RaycastPaddingForSkewCorrection = -50;  // for an amount of 1
    float _amount = -0.2f;                                         // units aside for each unit of height
    bool _driveRaycastPadding = true;
    float _raycastPaddingHorizontal = 0, _raycastPaddingVertical = 0;
    SkewDirection _direction = SkewDirection::Horizontal;
};
