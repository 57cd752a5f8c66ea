/*
 * Searches for free spots by testing a shape against the room already taken and the edges of the
 * interface. Callers first register these with Take, TakeStalk and TakeEdge, then ask FindFor or
 * FindBeside for an offset. Neither search registers its result, so the caller has to Take the
 * moved shape before it places the next one.
 */
#include "map/layout/MapRoom.h"

#include <algorithm>
#include <ranges>

#include "foundation/VectorUtility.h"

static float Between(const MapRoom::Shape& one, const MapRoom::Shape& other) {
    // Negative on an axis where the rectangles overlap, hence the clamp to 0 below. Two discs of
    // radius 10 with middles 30 apart are 10 apart.
    const Vec2 apart = glm::abs(one.Middle - other.Middle) - one.Half - other.Half;
    return glm::length(glm::max(apart, Vec2{0})) - one.Radius - other.Radius;
}

static float DepthIn(const Rect& area, Vec2 place) {
    // The distance to the nearest side, negative outside the area.
    const Vec2 depth = glm::min(place - area.Min(), area.Max() - place);
    return std::min(depth.x, depth.y);
}

bool MapRoom::IsCovered(Vec2 place) const {
    return std::ranges::any_of(_edges, [&](const auto& edge) { return DepthIn(edge.first, place) > edge.second; });
}

// An edge does not count for a shape whose own place lies deeper under it than allowed; otherwise
// such an icon would be pushed out from under it.
bool MapRoom::IsFree(const Shape& shape, Vec2 place) const {
    const float gap = _gap - 0.01f;  // who stands exactly that far apart stays there
    return std::ranges::all_of(_taken, [&](const auto& taken) { return Between(taken, shape) >= gap; }) &&
           std::ranges::all_of(_edges, [&](const auto& edge) {
               const auto& [area, depth] = edge;
               return DepthIn(area, place) > depth || Between(Shape::Of(area), shape) >= gap;
           });
}

// Others keep off it, too.
void MapRoom::TakeStalk(Vec2 from, Vec2 to) {
    constexpr float Radius = 7, Step = 12;
    const float length = glm::distance(from, to);
    // Discs 14 wide every 12 overlap, so nothing fits between them. The end gets its own disc
    // below, which is also the only one for a stalk of no length.
    for (float way = 0; way < length; way += Step) Take({glm::mix(from, to, way / length), Vec2{0}, Radius});
    Take({to, Vec2{0}, Radius});
}

Vec2 MapRoom::FindFor(const Shape& shape, Vec2 before) const {
    constexpr int Directions = 24;
    constexpr float Step = 6, Farthest = 300;
    constexpr float Unseen = 18;  // who moves further shows its place beside itself
    constexpr float Turn = 40;    // what another direction costs, in way
    if (IsFree(shape, shape.Middle)) return Vec2{0};
    // With radius 30 and gap 4 this is 38: ways of 6, 12 and 18 are tried, then 42 and beyond.
    const float visible = shape.Radius + 2 * _gap;
    const Vec2 last = VectorUtility::Normalised(before);
    Vec2 best{0};
    float least = Farthest;
    // A cost is never less than its way, so once something is found, the search ends where longer
    // ways can no longer win.
    for (float way = Step; way < least; way += Step) {
        if (way > Unseen && way < visible) continue;
        for (int i = 0; i < Directions; ++i) {
            const float angle = glm::radians(360.0f / Directions * float(i));
            const Vec2 direction{std::cos(angle), std::sin(angle)};
            // Turning right round costs 40, a right angle 20. Going 12 the opposite way costs 52
            // and loses to 48 in the old direction.
            const float cost = way + (last == Vec2{0} ? 0 : Turn * (1 - glm::dot(direction, last)) / 2);
            if (cost < least && IsFree(shape.Moved(way * direction), shape.Middle))
                least = cost, best = way * direction;
        }
    }
    return best;
}

std::optional<Vec2> MapRoom::FindBeside(const Shape& icon, const Shape& card, Vec2 before) const {
    constexpr float Step = 12;
    const Vec2 above = card.Middle - icon.Middle;
    const float across = icon.Radius + _gap + card.Half.x;
    // The order is the preference: above, below, then the sides. A card 50 above its icon moves
    // down by 100 to stand 50 below it.
    std::vector ways{Vec2{0}, Vec2{0, -2 * above.y}};
    // On the left and right also higher and lower, as long as it is beside the icon's middle.
    for (float along = 0; along <= card.Half.y; along += Step)
        for (const float side : {-across, across})
            for (const float way : {along, -along}) ways.emplace_back(side, way - above.y);
    std::erase_if(ways, [&](Vec2 way) { return !IsFree(card.Moved(way), icon.Middle); });
    // An earlier place that is still free wins over a better one, so cards do not jump about.
    for (const Vec2& way : ways)
        if (glm::distance(way, before) < 1) return way;
    return ways.empty() ? std::nullopt : std::optional(ways.front());
}
