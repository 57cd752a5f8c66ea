// A coat of paint: the finish gives the material, unless it is a custom one.
#pragma once
#include "gamedata/items/PaintFinishDefinition.h"

struct Paint {
    Ref<::PaintFinishDefinition> PaintFinishDefinition;
    Colour Color{0, 0, 0, 0};
    float Metalness = 0, Smoothness = 0, Pearlescence = 0, PearlescenceColorShift = 0;  // 0 to 1, of custom finishes

    bool IsSameAs(const Paint& other) const;
    bool IsCustom() const { return PaintFinishDefinition && PaintFinishDefinition->Custom; }
    bool SupportsPearlescence() const { return PaintFinishDefinition && PaintFinishDefinition->SupportsPearlescence(); }
    FIELDS(Paint, PaintFinishDefinition, Color, Metalness, Smoothness, Pearlescence, PearlescenceColorShift)
};
