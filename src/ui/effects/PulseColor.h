// Tints a graphic with a gradient that runs round and round, also while the game is paused.
#pragma once
#include "engine/data/Curve.h"
#include "engine/ui/Graphic.h"

class PulseColor final : public Component, public IMeshModifier {
public:
    Gradient Color;
    float Rate = 0;  // times a second

    void Update() override;
    void ModifyMesh(UiMesh& mesh) override;
    FIELDS(PulseColor, Color, Rate)

private:
    Colour Tint(const Colour& base) const;
    Colour _tmpBaseColor;  // of a label, taken once
    bool _hasBaseColor = false;
};
