// The surfaces of the interface: rounded, slanted, with a gradient, an edge and a glow, sharp at any size.
#pragma once
#include "engine/ui/Graphic.h"

class Plate final : public Graphic {
public:
    // Top to bottom, or left to right. Both are multiplied with the graphic's colour.
    void SetGradient(Colour from, Colour to);
    void SetRadius(float radius);

    bool IsHit(Vec2 localPoint) const override;
    // Its outline without the edge's softness, counter-clockwise in its own units: what a mask cuts with.
    std::vector<Vec2> Outline() const;
    FIELDS_OF_DERIVED(Plate, Graphic, _from, _to, _isHorizontal, _radius, _corners, _slant, _edge, _edgeWidth, _glow,
                      _glowSize, _isHollow)

protected:
    void FillMesh(UiMesh& mesh) override;

private:
    Colour ColourAt(Vec2 point, const Rect& area) const;
    Colour _from, _to;
    bool _isHorizontal = false;
    float _radius = 0;
    Vec4 _corners{1};  // shares of the radius: top left, top right, bottom right, bottom left
    float _slant = 0;  // how far the top stands to the right, as a share of the height
    Colour _edge{1, 1, 1, 0};
    float _edgeWidth = 0;  // inwards
    Colour _glow{1, 1, 1, 0};
    float _glowSize = 0;     // outwards, fading
    bool _isHollow = false;  // the edge alone
};
