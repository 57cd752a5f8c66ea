// What burns beside a road and shines on it: a flare, the line and the curtain of light between two of them, or a beam
// that is seen from afar. All that has one colour shares a material.
#pragma once
#include "engine/render/Renderer.h"

enum class WayLightShape { Flare, Line, Beam };  // a line is a metre long, along the object's x axis
ENUM_NAMES(WayLightShape, Flare, Line, Beam)

class WayLight final : public Renderer {
public:
    WayLightShape Shape = WayLightShape::Flare;
    FIELDS_OF_DERIVED(WayLight, Renderer, Shape)

    void SetStrength(float strength) { Set("_Strength", strength); }
    void SetPassed(float share);  // of a line that somebody has crossed: at 1 it is gone

    Bounds WorldBounds() const override;
    void AddTo(DrawList& list) override;

private:
    void Set(PropertyId value, float number);
};
