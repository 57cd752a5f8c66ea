/*
 * Builds the mesh of a disc or ring as a fan of directions around the centre, joining each
 * direction to the one before. The soft edges are strips one unit wide that fade to no alpha.
 */
#include "ui/effects/CircleGraphic.h"

#include <algorithm>

REGISTER_TYPE(CircleGraphic);

void CircleGraphic::SetFill(Percent fill) {
    _fill = fill;
    SetVerticesDirty();
}

void CircleGraphic::FillMesh(UiMesh& mesh) {
    _fill.ClampBetween0To100();
    const Rect area = PixelAdjustedRect();
    // Measured from the pivot: with a pivot of (0, 0) and a size of 100 by 100, the centre is (50,
    // 50).
    const Vec2 radius = area.Size() / 2.0f, centre = area.Size() * (Vec2{0.5f} - Rectangle().Pivot());
    const Colour32 inside = GetColour() * _insideColorMultiplier, outside = GetColour() * _outsideColorMultiplier;
    const auto add = [&](float grown, Vec2 direction, Colour32 colour, float alpha) {
        colour.a = std::uint8_t(float(colour.a) * alpha);
        mesh.Add({Vec3(centre + (radius + Vec2{grown}) * direction, 0), colour});
    };
    if (!_outline) mesh.Add({Vec3(centre, 0), inside});

    // Fewer pieces for a smaller arc, but at least two. Half a fill with a detail of 64 gives 32
    // pieces of 5.625 degrees.
    const int pieces = std::max(2, int(std::ceil(_fill.Value0To1() * float(_detail))));
    const float step = _fill.Value0To1() * 360 / float(pieces);
    for (int i = 0; i <= pieces; ++i) {
        const float angle = (_fillOffset + float(i) * step) * 0.0174532924f;
        const Vec2 direction{std::cos(angle), std::sin(angle)};
        if (!_outline) {
            add(1, direction, outside, 0);
            add(0, direction, outside, 1);
            if (i == 0) continue;
            // Vertex 0 is the centre and each direction adds two, so edge - 1 and edge belong to
            // the direction before, edge + 1 and edge + 2 to this one.
            const auto edge = std::uint32_t(2 * i);
            mesh.AddTriangle(edge + 1, edge - 1, edge);
            mesh.AddTriangle(edge + 1, edge, edge + 2);
            mesh.AddTriangle(edge + 2, edge, 0);
            continue;
        }
        const Colour ramp = Mix(_radialStartColorMultiplier, _radialEndColorMultiplier,
                                std::clamp(float(i) / float(pieces), 0.0f, 1.0f));
        const Colour32 outer = outside * ramp, inner = inside * ramp;
        add(1, direction, outer, 0);
        add(0, direction, outer, 1);
        add(-_outlineThickness, direction, inner, 1);
        add(-_outlineThickness - 1, direction, inner, 0);
        if (i == 0) continue;
        // A ring has no centre vertex and four per direction, so k - 4 is the same edge one
        // direction back. The three strips are outer fade, body and inner fade.
        for (std::uint32_t k = std::uint32_t(4 * i), ring = 0; ring < 3; ++ring, ++k) {
            mesh.AddTriangle(k, k - 4, k - 3);
            mesh.AddTriangle(k, k - 3, k + 1);
        }
    }
}
