// Graphics of a map that stand back while something else counts.
#pragma once
#include "engine/ui/Graphic.h"

struct GraphicAlpha {
    Ref<::Graphic> Graphic;
    float Alpha = 0.5f;

    void Apply(bool isBack) const {
        if (Graphic) Graphic->SetColour(Graphic->GetColour().WithAlpha(isBack ? Alpha : 1));
    }
    FIELDS(GraphicAlpha, Graphic, Alpha)
};
