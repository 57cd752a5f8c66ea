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
    return Graphic::IsHit({localPoint.x - (localPoint.y - area.Centre().y) * _slant, localPoint.y});
}

std::vector<Vec2> Plate::Outline() const {
    const Rect area = PixelAdjustedRect();
    const float room = std::min(area.width, area.height) / 2;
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
        if (outline.empty() || (!isSame(outline.back()) && !isSame(outline.front()))) outline.push_back(slanted);
    };
    for (const auto& corner : corners) {
        const float radius = std::min(_radius * corner.radius, room), pixels = radius * PixelsPerUnit();
        if (pixels < 0.25f) {
            add(corner.corner);
            continue;
        }
        // As many pieces as keep within an eighth of a pixel of the circle.
        const int pieces = std::clamp(
            int(std::ceil(0.25f * std::numbers::pi_v<float> / std::acos(1 - 0.125f / std::max(pixels, 0.25f)))), 2, 64);
        const Vec2 centre = corner.corner + corner.inwards * radius;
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
    const auto out = [](Vec2 from, Vec2 to) {
        const Vec2 along = to - from;
        const float length = glm::length(along);
        return length > 0 ? Vec2{along.y, -along.x} / length : Vec2{0};
    };
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const Vec2 point = outline[i], before = out(outline[(i + outline.size() - 1) % outline.size()], point),
                   after = out(point, outline[(i + 1) % outline.size()]);
        const Vec2 sum = before + after;
        ways[i] = glm::dot(sum, sum) > 0.01f ? sum * (2 / glm::dot(sum, sum)) : before;
    }
    return ways;
}

}  // namespace

void Plate::FillMesh(UiMesh& mesh) {
    const Rect area = PixelAdjustedRect();
    if (area.width <= 0 || area.height <= 0) return;
    const auto outline = Outline();
    const auto ways = WaysOut(outline);
    const float soft = 0.5f / PixelsPerUnit();
    const auto count = std::uint32_t(outline.size());

    // A ring of vertices at a distance from the outline.
    const auto ring = [&](float outwards, auto colourAt) {
        const auto first = std::uint32_t(mesh.vertices.size());
        for (std::size_t i = 0; i < count; ++i) {
            const Vec2 point = outline[i] + ways[i] * outwards;
            mesh.vertices.push_back({Vec3(point, 0), colourAt(point)});
        }
        return first;
    };
    const auto join = [&](std::uint32_t inner, std::uint32_t outer) {
        for (std::uint32_t i = 0; i < count; ++i) {
            const std::uint32_t next = (i + 1) % count;
            mesh.AddTriangle(inner + i, outer + i, outer + next);
            mesh.AddTriangle(inner + i, outer + next, inner + next);
        }
    };
    const auto fill = [&](Vec2 point) {
        const float share = _isHorizontal ? (point.x - (point.y - area.Centre().y) * _slant - area.x) / area.width
                                          : (area.Top() - point.y) / area.height;
        const Colour colour = Mix(_from, _to, std::clamp(share, 0.0f, 1.0f)), tint = GetColour();
        return Colour{colour.r * tint.r, colour.g * tint.g, colour.b * tint.b, colour.a * tint.a};
    };
    const auto tinted = [&](Colour colour, float alpha) {
        const Colour tint = GetColour();
        return [=](Vec2) {
            return Colour{colour.r * tint.r, colour.g * tint.g, colour.b * tint.b, colour.a * tint.a * alpha};
        };
    };

    if (_glow.a > 0 && _glowSize > 0) {
        // Half as strong at the edge, and gone where a blur of that size ends.
        std::uint32_t inner = ring(_isHollow ? 0 : -soft, tinted(_glow, 0.5f));
        for (int i = 1; i <= 6; ++i) {
            const float share = float(i) / 6,
                        strength = i == 6 ? 0 : 0.5f * std::erfc(share * std::numbers::sqrt2_v<float>);
            const auto outer = ring(_glowSize * share, tinted(_glow, strength));
            join(inner, outer);
            inner = outer;
        }
    }
    if (!_isHollow) {
        const auto inner = ring(-soft, fill);
        const auto outer = ring(soft, [&](Vec2 point) { return fill(point).WithAlpha(0); });
        join(inner, outer);
        AddConvex(mesh.indices, inner, inner + count - 1);
    }
    if (_edge.a > 0 && _edgeWidth > 0) {
        const float width = std::max(1.0f, std::round(_edgeWidth * PixelsPerUnit())) / PixelsPerUnit();
        const auto innermost = ring(-width - soft, tinted(_edge, 0)), inner = ring(-width + soft, tinted(_edge, 1)),
                   outer = ring(-soft, tinted(_edge, 1)), outermost = ring(soft, tinted(_edge, 0));
        join(innermost, inner);
        join(inner, outer);
        join(outer, outermost);
    }
}
