/*
 * Builds the mesh of a rounded, slanted rectangle from one outline. Outline yields the points,
 * WaysOut finds the direction in which each moves outwards, and Rings lays copies of the outline
 * at various distances and joins them into bands. FillMesh adds glow, filling and edge in that
 * order, so later ones cover earlier ones. Rings with an alpha of 0 give the soft borders.
 */
#include "engine/ui/Plate.h"

#include <algorithm>
#include <numbers>

REGISTER_TYPE(Plate);

void Plate::SetGradient(Colour from, Colour to) {
    if (_from == from && _to == to) return;
    _from = from, _to = to;
    SetVerticesDirty();
}
void Plate::SetRadius(float radius) {
    if (_radius == radius) return;
    _radius = radius;
    SetVerticesDirty();
}

bool Plate::IsHit(Vec2 localPoint) const {
    const Rect area = Rectangle().GetRect();
    // Undoes the slant, so the upright rectangle can be tested: 50 above the centre with a slant
    // of 0.2, x = 60 is tested as 50.
    return Graphic::IsHit({localPoint.x - (localPoint.y - area.Centre().y) * _slant, localPoint.y});
}

std::vector<Vec2> Plate::Outline() const {
    const Rect area = PixelAdjustedRect();
    // Corners that would meet share their side.
    const auto share = [&](float length, float one, float other) {
        // At most 1. A width of 100 with two full corners of radius 80 gives 100 / 160 = 0.625, so
        // each becomes 50.
        return length / std::max(_radius * (one + other), length);
    };
    // The tightest side shrinks all four corners alike, which keeps their proportions.
    const float fitting =
        std::min({share(area.width, _corners.x, _corners.y), share(area.height, _corners.y, _corners.z),
                  share(area.width, _corners.z, _corners.w), share(area.height, _corners.w, _corners.x)});
    const struct {
        Vec2 corner, inwards;
        float radius, angle;
    } corners[] = {
        {{area.Right(), area.y}, {-1, 1}, _corners.z, 270},
        {{area.Right(), area.Top()}, {-1, -1}, _corners.y, 0},
        {{area.x, area.Top()}, {1, -1}, _corners.x, 90},
        {{area.x, area.y}, {1, 1}, _corners.w, 180},
    };
    std::vector<Vec2> outline;
    const auto add = [&](Vec2 point) {
        const Vec2 slanted{point.x + (point.y - area.Centre().y) * _slant, point.y};
        // Where two corners fill an edge, they end in the same place.
        const auto isSame = [&](Vec2 other) { return glm::distance(slanted, other) * PixelsPerUnit() < 0.01f; };
        // The first point is compared too, because the outline closes on itself; a side without
        // length would have no direction for WaysOut.
        if (outline.empty() || (!isSame(outline.back()) && !isSame(outline.front()))) outline.push_back(slanted);
    };
    for (const auto& corner : corners) {
        const float radius = _radius * corner.radius * fitting, pixels = radius * PixelsPerUnit();
        if (pixels < 0.25f) {
            add(corner.corner);
            continue;
        }
        // As many pieces as keep within an eighth of a pixel of the circle.
        const int pieces = std::clamp(
            int(std::ceil(0.25f * std::numbers::pi_v<float> / std::acos(1 - 0.125f / std::max(pixels, 0.25f)))), 2, 64);
        const Vec2 centre = corner.corner + corner.inwards * radius;
        // A radius of 8 pixels takes 5 pieces, thus 6 points, as both ends of the quarter circle
        // are added.
        for (int i = 0; i <= pieces; ++i) {
            const float angle = glm::radians(corner.angle + 90 * float(i) / float(pieces));
            add(centre + Vec2{std::cos(angle), std::sin(angle)} * radius);
        }
    }
    return outline;
}

namespace {

// For each point the way out, as long as keeps both its edges at a distance of 1.
std::vector<Vec2> WaysOut(const std::vector<Vec2>& outline) {
    std::vector<Vec2> ways(outline.size());
    // Turns the side's direction a quarter clockwise, which points outwards since the outline runs
    // counter-clockwise.
    const auto out = [](Vec2 from, Vec2 to) {
        const Vec2 along = to - from;
        const float length = glm::length(along);
        return length > 0 ? Vec2{along.y, -along.x} / length : Vec2{0};
    };
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const Vec2 point = outline[i], before = out(outline[(i + outline.size() - 1) % outline.size()], point),
                   after = out(point, outline[(i + 1) % outline.size()]);
        const Vec2 sum = before + after;
        // At a right angle the sum may be (1, -1) with a square of 2, so the way is (1, -1) and
        // both sides move by 1. Nearly opposite directions would give a long spike, so there the
        // way of the side before is taken.
        ways[i] = glm::dot(sum, sum) > 0.01f ? sum * (2 / glm::dot(sum, sum)) : before;
    }
    return ways;
}

// Rings of vertices along an outline, inside and outside of it.
class Rings {
public:
    Rings(UiMesh& mesh, std::vector<Vec2> outline)
        : _mesh(mesh), _outline(std::move(outline)), _ways(WaysOut(_outline)), _count(std::uint32_t(_outline.size())) {}

    // At a distance outwards. Says which vertex is its first one.
    template<class ColourAt>
    std::uint32_t Add(float distance, ColourAt colourAt) {
        const auto first = std::uint32_t(_mesh.vertices.size());
        for (std::size_t i = 0; i < _count; ++i) {
            const Vec2 point = _outline[i] + _ways[i] * distance;
            _mesh.vertices.push_back({Vec3(point, 0), colourAt(point)});
        }
        return first;
    }
    std::uint32_t Add(float distance, Colour colour) {
        return Add(distance, [&](Vec2) { return colour; });
    }
    // Both rings hold their points in the same order, so equal offsets face each other. Each pair
    // of neighbours gives two triangles, and the last point pairs with the first.
    void Join(std::uint32_t inner, std::uint32_t outer) {
        for (std::uint32_t i = 0; i < _count; ++i) {
            const std::uint32_t next = (i + 1) % _count;
            _mesh.AddTriangle(inner + i, outer + i, outer + next);
            _mesh.AddTriangle(inner + i, outer + next, inner + next);
        }
    }
    void Fill(std::uint32_t ring) { AddConvex(_mesh.indices, ring, ring + _count - 1); }

private:
    UiMesh& _mesh;
    // Keep this order: _ways is built from _outline, which must have been filled first, as the
    // argument is moved from.
    const std::vector<Vec2> _outline, _ways;
    const std::uint32_t _count;
};

Colour Faded(const Colour& colour, float share) { return colour.WithAlpha(colour.a * share); }

}  // namespace

Colour Plate::ColourAt(Vec2 point, const Rect& area) const {
    // From left to right the slant is taken out, so the colours run parallel to the slanted sides.
    // The outer ring lies beyond the area, hence the clamp below.
    const float share = _isHorizontal ? (point.x - (point.y - area.Centre().y) * _slant - area.x) / area.width
                                      : (area.Top() - point.y) / area.height;
    return Mix(_from, _to, std::clamp(share, 0.0f, 1.0f)) * GetColour();
}

void Plate::FillMesh(UiMesh& mesh) {
    const Rect area = PixelAdjustedRect();
    if (area.width <= 0 || area.height <= 0) return;
    Rings rings(mesh, Outline());
    const float soft = 0.5f / PixelsPerUnit();  // edges fade over a pixel

    if (_glow.a > 0 && _glowSize > 0) {
        // Half as strong at the edge, and gone where a blur of that size ends: what a bell curve has beyond each sixth.
        static constexpr float strengths[] = {0.5f, 0.3694f, 0.2525f, 0.1587f, 0.0912f, 0.0478f, 0};
        const Colour glow = _glow * GetColour();
        // Under a filling the glow starts half a pixel further in, so it lies below the fading
        // border and leaves no gap.
        auto inner = rings.Add(_isHollow ? 0 : -soft, Faded(glow, strengths[0]));
        for (int i = 1; i <= 6; ++i) {
            const auto outer = rings.Add(_glowSize * float(i) / 6, Faded(glow, strengths[i]));
            rings.Join(inner, outer);
            inner = outer;
        }
    }
    if (!_isHollow) {
        const auto inner = rings.Add(-soft, [&](Vec2 point) { return ColourAt(point, area); });
        const auto outer = rings.Add(soft, [&](Vec2 point) { return ColourAt(point, area).WithAlpha(0); });
        rings.Join(inner, outer);
        rings.Fill(inner);
    }
    if (_edge.a > 0 && _edgeWidth > 0) {
        // Whole pixels, at least one: 1.4 units at 2 pixels each are 2.8, so 3 pixels or 1.5
        // units.
        const float width = std::max(1.0f, std::round(_edgeWidth * PixelsPerUnit())) / PixelsPerUnit();
        const Colour edge = _edge * GetColour(), none = edge.WithAlpha(0);
        // At a width of one pixel inner and outer fall together, and the band between them has no
        // area.
        const auto innermost = rings.Add(-width - soft, none), inner = rings.Add(-width + soft, edge),
                   outer = rings.Add(-soft, edge), outermost = rings.Add(soft, none);
        rings.Join(innermost, inner);
        rings.Join(inner, outer);
        rings.Join(outer, outermost);
    }
}
