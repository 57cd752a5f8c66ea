// A disc or a ring, or a part of one, with soft edges.
#pragma once
#include "engine/ui/Graphic.h"
#include "foundation/Percent.h"

class CircleGraphic final : public Graphic {
public:
    Percent Fill() const { return _fill; }
    void SetFill(Percent fill);
    FIELDS_OF_DERIVED(CircleGraphic, Graphic, _insideColorMultiplier, _outsideColorMultiplier, _fill, _fillOffset,
                      _detail, _outline, _outlineThickness, _radialStartColorMultiplier, _radialEndColorMultiplier)

protected:
    void FillMesh(UiMesh& mesh) override;

private:
    Colour _insideColorMultiplier, _outsideColorMultiplier;  // centre or inner edge, and outer edge
    Percent _fill = Percent::OneHundred;
    float _fillOffset = 0;  // degrees: 0 points right, and the arc runs counter-clockwise
    int _detail = 64;       // pieces of a whole turn
    bool _outline = false;
    float _outlineThickness = 1;
    Colour _radialStartColorMultiplier, _radialEndColorMultiplier;  // of a ring, along its arc
};
