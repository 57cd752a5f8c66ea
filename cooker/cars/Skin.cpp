/*
 * Describes the car's outside as a signed distance, below 0 inside, and finds points on it by
 * walking along rays. Skin::Distance first sums what ridges and arches raise, hands that to the
 * tub's hull and then blends in the cabin. The normal and both ray searches only ask this
 * distance, so a change to it moves whatever is placed on the skin. Nothing is cached, and each
 * query runs through all ridges and arches again.
 */
#include "cooker/cars/Skin.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <stdexcept>

namespace cook {
namespace {

// The last point connects back to the first only for an area, or for a single point, which then
// counts as a segment without length. Crossings to the right of the point tell inside from
// outside. An empty line is 1e9 away and so raises nothing.
float DistanceToLine(Vec2 point, const std::vector<Vec2>& line, bool isArea) {
    float nearest = 1e9f;
    bool isInside = false;
    for (std::size_t i = 0, count = line.size(); i < count; ++i) {
        if (i + 1 == count && !isArea && count > 1) break;
        const Vec2 a = line[i], b = line[(i + 1) % count], along = b - a;
        const float t = std::clamp(glm::dot(point - a, along) / std::max(glm::dot(along, along), 1e-9f), 0.0f, 1.0f);
        nearest = std::min(nearest, glm::length(point - a - along * t));
        if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (point.y - a.y) / (b.y - a.y) * along.x)
            isInside = !isInside;
    }
    return isArea && isInside ? 0 : nearest;
}

// Half way through the fade t is 0.5 and half the height remains. A negative height makes a
// hollow.
float RaiseOf(const Ridge& ridge, Vec2 place) {
    const float t =
        1 - std::clamp((DistanceToLine(place, ridge.Line, ridge.IsArea) - ridge.Flat) / ridge.Fade, 0.0f, 1.0f);
    return ridge.Height * t * t * (3 - 2 * t);
}

}  // namespace

// The second numbers are the lengths over which corners between keys are rounded. They are in the
// unit of each curve's places: metres, but for the section a share of the height.
Hull::Hull(const HullDocument& document)
    : _document(document),
      _halfWidth(document.HalfWidth, 0.25f),
      _section(document.Section, 0.06f),
      _top(document.Top, 0.14f),
      _nose(document.Nose, 0.03f),
      _tail(document.Tail, 0.03f),
      _edge(document.Edge, 0.2f) {}

float Hull::Distance(Vec3 p, float side, float top, float front, float rear) const {
    const float middle = _top(p.z) + top, edgeHeight = middle - _document.Crown;
    const float level = (p.y - _document.Floor) / std::max(edgeHeight - _document.Floor, 0.05f);
    const float half = std::max(_halfWidth(p.z) + _section(level) + side, 0.05f);
    const float across = std::abs(p.x) / half;
    const float nose = _nose(p.y) + front, tail = _tail(p.y) - rear;

    // Corners share what room there is: a roof may be shorter than both.
    const float corners = _document.FrontCorner + _document.RearCorner, room = std::max((nose - tail) / corners, 0.05f);
    // A smooth minimum of room and 1: room 0.5 gives about 0.5, room 1 gives 0.92, room 2 nearly
    // 1. As it stays below room, the two corners don't meet and only one of them replaces the
    // wall, unless room was clamped.
    const float fit = room * std::pow(1 + std::pow(room, 8.0f), -0.125f);

    float wall = std::abs(p.x) - half;
    // `into` runs from 0 where the corner starts to 1 at the face. At 0 the result equals the
    // plain side distance, so there is no step; on the middle line it becomes the distance to the
    // front or rear face. The scale weighs half width against corner length to turn the ratio back
    // into metres.
    const auto turnCorner = [&](float into, float length, float squareness) {
        if (into <= 0) return;
        const float a = std::pow(across, squareness), b = std::pow(into, squareness);
        const float scale = ((a + 1e-6f) * half + b * length) / (a + b + 1e-6f);
        wall = (std::pow(a + b, 1 / squareness) - 1) * scale;
    };
    const float ahead = _document.FrontCorner * fit, behind = _document.RearCorner * fit;
    turnCorner(1 + (p.z - nose) / ahead, ahead, _document.FrontSquareness);
    turnCorner(1 + (tail - p.z) / behind, behind, _document.RearSquareness);

    const float roof = p.y - middle + _document.Crown * std::min(across * across, 1.4f);
    const float radius = std::max(_edge(p.z), 0.005f);
    // Away from the edge the nearer face decides. This also keeps negative numbers out of the
    // powers below, which would give NaN.
    if (wall <= -radius || roof <= -radius) return std::max(wall, roof);
    constexpr float Softness = 2.3f;  // above 2 the curvature grows gently instead of jumping
    return std::pow(std::pow(wall + radius, Softness) + std::pow(roof + radius, Softness), 1 / Softness) - radius;
}

Vec2 InView(View view, Vec3 place) {
    if (view == View::Side) return {place.z, place.y};
    return view == View::Top ? Vec2{place.x, place.z} : Vec2{place.x, place.y};
}

Skin::Skin(const HullDocument& tub, const HullDocument& cabin, std::vector<Ridge> ridges, std::vector<WheelArch> arches,
           float blend)
    : _tub(tub),
      _cabin(cabin),
      _cabinFloor(cabin.Floor),
      _ridges(std::move(ridges)),
      _arches(std::move(arches)),
      _blend(blend) {}

float Skin::Distance(Vec3 p) const {
    float raise[4] = {};
    const float x = std::abs(p.x);
    // The order of View is the order of the raises that Hull::Distance takes: side, top, front,
    // rear. With x folded to the right, one drawn ridge shapes both sides.
    for (const auto& ridge : _ridges) raise[int(ridge.On)] += RaiseOf(ridge, InView(ridge.On, {x, p.y, p.z}));
    for (const auto& arch : _arches) {
        const float away = glm::length(Vec2{p.z - arch.z, p.y - arch.height}) - arch.radius;
        const float t = 1 - std::clamp(away / 0.2f, 0.0f, 1.0f);
        raise[0] += arch.flare * t * t * (3 - 2 * t);
    }
    const float tub = _tub.Distance(p, raise[0], raise[1], raise[2], raise[3]);
    const float cabin = std::max(_cabin.Distance(p), _cabinFloor - p.y);  // it ends within the tub
    // Where both distances are equal the skin grows by a sixth of the blend, 0.01 m for 0.06; once
    // they differ by the whole blend, nothing is added.
    const float h = std::max(_blend - std::abs(tub - cabin), 0.0f) / _blend;
    return std::min(tub, cabin) - h * h * h * _blend / 6;
}

Vec3 Skin::Normal(Vec3 p, float reach) const {
    const auto slope = [&](Vec3 axis) { return Distance(p + axis * reach) - Distance(p - axis * reach); };
    // The tiny upward part keeps normalize from dividing by zero where all slopes vanish.
    return glm::normalize(Vec3{slope(Right), slope(Up), slope(Forward)} + Vec3{0, 1e-7f, 0});
}

Vec3 Skin::Along(Vec3 origin, Vec3 direction) const {
    float inside = 0, before = Distance(origin);
    // Where the ends lean, it may start just below the body.
    for (; before >= 0 && inside < 0.6f; before = Distance(origin + direction * inside)) inside += 0.02f;
    float outside = inside, after = before;
    // Steps cover only 0.7 of the depth, as the distance is approximate, and at least 0.01 m so
    // that the walk gets through the surface. It leaves the surface between `inside` and
    // `outside`.
    while (after < 0 && outside < 4) {
        inside = outside, before = after;
        outside += std::max(-after * 0.7f, 0.01f);
        after = Distance(origin + direction * outside);
    }
    for (int i = 0; i < 40 && outside - inside > 1e-5f; ++i) {
        // Two guesses on the straight line between both distances, then one halving in case the
        // line keeps hitting the same side. With -0.07 at 1 and 0.03 at 1.1 the guess is 1.07.
        float middle = i % 3 == 2 ? (inside + outside) / 2 : inside + (outside - inside) * before / (before - after);
        middle = std::clamp(middle, inside + 1e-6f, outside - 1e-6f);
        const float value = Distance(origin + direction * middle);
        if (std::abs(value) < 2e-6f) return origin + direction * middle;
        (value < 0 ? inside : outside) = middle;
        (value < 0 ? before : after) = value;
    }
    return origin + direction * ((inside + outside) / 2);
}

Vec3 Skin::Seen(View view, Vec2 place) const {
    if (const auto found = FindSeen(view, place)) return *found;
    throw std::runtime_error(fmt::format("The {} view shows no part of the car at [{}, {}]",
                                         std::array{"side", "top", "front", "rear"}[int(view)], place.x, place.y));
}

std::optional<Vec3> Skin::FindSeen(View view, Vec2 place) const {
    constexpr float Far = 3.2f;
    Vec3 origin, direction;
    // The reverse of InView: the place fills the two axes of the view, and the ray starts 3.2 m
    // out on the third.
    switch (view) {
        case View::Side:
            origin = {Far, place.y, place.x}, direction = -Right;
            break;
        case View::Top:
            origin = {place.x, Far, place.y}, direction = -Up;
            break;
        case View::Front:
            origin = {place, Far}, direction = -Forward;
            break;
        default:
            origin = {place, -Far}, direction = Forward;
            break;
    }
    float away = 0, step = 0;
    for (int i = 0; i < 400 && away < 2 * Far; ++i, away += step) {
        const float distance = Distance(origin + direction * away);
        if (distance < 0) break;
        step = std::max(distance * 0.7f, 0.002f);
    }
    if (away >= 2 * Far) return std::nullopt;
    // A hit leaves the loop before `away` grows, so one step back was still outside. Fourteen
    // halvings shrink that step 16384 times, and the inner end is returned.
    float outside = away - step, inside = away;
    for (int i = 0; i < 14; ++i) {
        const float middle = (outside + inside) / 2;
        (Distance(origin + direction * middle) < 0 ? inside : outside) = middle;
    }
    return origin + direction * inside;
}

}  // namespace cook
