#include "cooker/city/GroundShape.h"

#include <algorithm>
#include <numbers>

namespace cook {
namespace {

// The lower of two distances; where they are alike, a rounded corner lies a little beyond both.
float Join(float a, float b) {
    constexpr float Rounding = 10;
    const float alike = std::max(Rounding - std::abs(a - b), 0.0f) / Rounding;
    return std::min(a, b) - alike * alike * Rounding / 4;
}

float Smooth(float from, float to, float value) {
    const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

std::vector<RoadHit>& Hits() {
    thread_local std::vector<RoadHit> hits;
    return hits;
}

}  // namespace

float GroundShape::DistanceTo(const Yard& yard, Vec2 place, const std::vector<RoadHit>& hits) const {
    const Vec2 out = glm::max(yard.low - place, place - yard.high);
    const float distance = glm::length(glm::max(out, Vec2{0})) + std::min(std::max(out.x, out.y), 0.0f);
    // It ends on the near side of its road, and leaves the far kerb alone.
    for (const auto& hit : hits)
        if (hit.road == yard.road)
            return std::max(distance, _roads->Roads()[std::size_t(hit.road)].HalfWidth() - 3 -
                                          (yard.isRight ? hit.lateral : -hit.lateral));
    return distance;
}

float GroundShape::DistanceTo(const Yard& yard, Vec2 place) const {
    _roads->FindNear(place, Hits());
    return DistanceTo(yard, place, Hits());
}

Edge GroundShape::SideOf(const RoadPlan& road, bool isRight) {
    switch (road.Kind) {
        case RoadKind::Quay:
            return isRight ? Edge{EdgeKind::SeaWall, 1.2f} : Edge{EdgeKind::HouseFront, 6};
        case RoadKind::Lane:
            return {EdgeKind::LowWall, 0.8f};
        case RoadKind::Mountain:
            return isRight ? Edge{EdgeKind::GuardRail, 1.2f} : Edge{EdgeKind::Rock, 1.2f};
        case RoadKind::Avenue:
        case RoadKind::Street:
            return {EdgeKind::HouseFront, 6};
    }
}

Edge GroundShape::SideOf(const YardPlan& yard) {
    switch (yard.Sides) {
        case YardSides::Containers:
            return {EdgeKind::Containers, 1.2f};
        case YardSides::Rails:
            return {EdgeKind::GuardRail, 1.2f};
        case YardSides::Houses:
            return {EdgeKind::HouseFront, 4.5f};
    }
}

GroundShape::GroundShape(const RoadMap& roads) : _roads(&roads) {
    for (const auto& plan : roads.Plan().Yards) {
        Yard yard{&plan, roads.RoadNamed(plan.Road), plan.Centre - plan.Size * 0.5f, plan.Centre + plan.Size * 0.5f,
                  roads.FindOn(roads.RoadNamed(plan.Road), plan.Centre).lateral > 0};
        // The side that lies along the road is moved up to it.
        const float halfWidth = roads.Roads()[std::size_t(yard.road)].HalfWidth();
        int nearest = 0;
        float least = 1e9f, most = 0;
        for (int side = 0; side < 4; ++side) {
            float sum = 0, furthest = 0;
            for (float share = 0.05f; share < 1; share += 0.1f) {
                const float x = side == 0   ? yard.low.x
                                : side == 1 ? yard.high.x
                                            : glm::mix(yard.low.x, yard.high.x, share);
                const float y = side == 2   ? yard.low.y
                                : side == 3 ? yard.high.y
                                            : glm::mix(yard.low.y, yard.high.y, share);
                const float gap = roads.FindOn(yard.road, {x, y}).distance - halfWidth;
                sum += gap, furthest = std::max(furthest, gap);
            }
            if (sum < least) least = sum, nearest = side, most = furthest;
        }
        const float reach = std::min(most, 20.0f) + 4;
        if (nearest == 0) yard.low.x -= reach;
        if (nearest == 1) yard.high.x += reach;
        if (nearest == 2) yard.low.y -= reach;
        if (nearest == 3) yard.high.y += reach;
        _yards.push_back(yard);
    }
    for (const auto& road : roads.Roads()) {
        for (std::size_t knot = 0; knot < road.knots.size(); ++knot) {
            const bool isLast = knot + 1 == road.knots.size();
            if (isLast && !road.plan->IsClosed) break;
            const float from = road.knots[knot], to = isLast ? road.length : road.knots[knot + 1];
            Stretch stretch;
            const int pieces = int((to - from) / 12) + 1;
            for (int i = 0; i <= pieces; ++i) {
                const auto sample = road.At(glm::mix(from, to - 0.001f, float(i) / float(pieces)));
                stretch.line.push_back({sample.position.x, sample.height, sample.position.y});
            }
            _stretches.push_back(std::move(stretch));
        }
    }
    if (roads.Plan().Coast.empty()) return;
    const auto& coast = roads.Roads()[std::size_t(roads.RoadNamed(roads.Plan().Coast))];
    const auto [west, east] = std::ranges::minmax_element(coast.samples, {}, [](auto& s) { return s.position.x; });
    _shoreWest = west->position.x;
    _shore.assign(std::size_t(east->position.x - _shoreWest) + 1, 1e9f);
    for (const auto& sample : coast.samples)
        for (int i = -1; i <= 1; ++i) {
            auto& least =
                _shore[std::size_t(std::clamp(int(sample.position.x - _shoreWest) + i, 0, int(_shore.size()) - 1))];
            least = std::min(least, sample.position.y);
        }
    _shore.front() = west->position.y, _shore.back() = east->position.y;
}

float GroundShape::Lane(Vec2 place) const {
    auto& hits = Hits();
    _roads->FindNear(place, hits);
    float distance = 1e9f;
    for (const auto& hit : hits)
        distance = std::min(distance, hit.distance - _roads->Roads()[std::size_t(hit.road)].HalfWidth());
    return distance;
}

float GroundShape::Kerb(Vec2 place, const std::vector<RoadHit>& hits) const {
    float distance = 1e9f;
    const auto join = [&](float next) { distance = distance > 1e8f ? next : Join(distance, next); };
    for (const auto& hit : hits) join(hit.distance - _roads->Roads()[std::size_t(hit.road)].HalfWidth());
    for (const auto& junction : _roads->Junctions()) {
        const float next = glm::distance(place, OnGround(junction.position)) - JunctionRadius;
        if (next < distance + 10) join(next);
    }
    for (const auto& yard : _yards) join(DistanceTo(yard, place, hits));
    return distance;
}

float GroundShape::Kerb(Vec2 place) const {
    _roads->FindNear(place, Hits());
    return Kerb(place, Hits());
}

Edge GroundShape::EdgeAt(Vec2 place) const {
    for (const auto& junction : _roads->Junctions()) {
        const Vec2 out = place - OnGround(junction.position);
        if (glm::dot(out, out) > 30 * 30) continue;
        // Between two arms the edge of the one turns into that of the other.
        const float angle = std::atan2(out.y, out.x);
        const auto& arms = junction.arms;
        std::size_t next = 0;
        while (next < arms.size() && arms[next].angle < angle) ++next;
        const auto &before = arms[(next + arms.size() - 1) % arms.size()], &after = arms[next % arms.size()];
        constexpr float Turn = 2 * std::numbers::pi_v<float>;
        const auto between = [&](float from, float to) { return to - from - std::floor((to - from) / Turn) * Turn; };
        float sector = between(before.angle, after.angle);
        if (sector < 1e-4f) sector = Turn;
        const float share = between(before.angle, angle) / sector;
        // Seen from the middle, the way round runs over the left side of the arm before and the right side of the next.
        const Edge from = SideOf(*_roads->Roads()[std::size_t(before.road)].plan, !before.isForward);
        const Edge to = SideOf(*_roads->Roads()[std::size_t(after.road)].plan, after.isForward);
        return {share < 0.5f ? from.kind : to.kind, glm::mix(from.offset, to.offset, Smooth(0.35f, 0.65f, share))};
    }
    auto& hits = Hits();
    _roads->FindNear(place, hits);
    const RoadHit* nearest = nullptr;
    float least = 1e9f;
    for (const auto& hit : hits) {
        const float distance = hit.distance - _roads->Roads()[std::size_t(hit.road)].HalfWidth();
        if (distance < least) least = distance, nearest = &hit;
    }
    Edge edge;
    if (nearest) edge = SideOf(*_roads->Roads()[std::size_t(nearest->road)].plan, nearest->lateral > 0);
    for (const auto& yard : _yards) {
        const float distance = DistanceTo(yard, place, hits), share = Smooth(-5, 5, least - distance);
        const Edge side = SideOf(*yard.plan);
        edge = {share > 0.5f ? side.kind : edge.kind, glm::mix(edge.offset, side.offset, share)};
        least = std::min(least, distance);  // or the last yard decides wherever no road is near
    }
    return edge;
}

float GroundShape::Wall(Vec2 place) const {
    const float kerb = Kerb(place);
    return kerb < -10 ? kerb : kerb - EdgeAt(place).offset;
}

float GroundShape::PavementStep(Vec2 place) const { return KerbHeight * Smooth(2, 4, EdgeAt(place).offset); }

float GroundShape::FarGround(Vec2 place) const {
    float sum = 0, weights = 0;
    for (const auto& stretch : _stretches) {
        float nearest = 1e18f, height = 0;
        for (std::size_t i = 0; i + 1 < stretch.line.size(); ++i) {
            const Vec2 start = OnGround(stretch.line[i]), way = OnGround(stretch.line[i + 1]) - start;
            const float t = std::clamp(glm::dot(place - start, way) / glm::dot(way, way), 0.0f, 1.0f);
            const Vec2 off = place - start - way * t;
            const float squared = glm::dot(off, off);
            if (squared < nearest) nearest = squared, height = glm::mix(stretch.line[i].y, stretch.line[i + 1].y, t);
        }
        const float weight = 1 / std::max(nearest, 1.0f);
        sum += height * weight, weights += weight;
    }
    return sum / weights - 0.2f;
}

float GroundShape::Height(Vec2 place) const {
    auto& hits = Hits();
    _roads->FindNear(place, hits);
    float sum = 0, weights = 0, edge = 1e9f;
    const auto add = [&](float distance, float height, float priority) {
        const float weight = (std::exp(-distance * distance / (9 * 9)) + 1e-25f) * priority;
        sum += height * weight, weights += weight;
    };
    // Roads that come first in the plan are not bent by those that join them.
    float priority = 1;
    for (const auto& hit : hits) {
        const float beyond = hit.distance - _roads->Roads()[std::size_t(hit.road)].HalfWidth();
        add(hit.distance, hit.height, priority);
        priority *= Smooth(0, 10, beyond);
        edge = std::min(edge, beyond);
    }
    for (const auto& yard : _yards) {
        const float distance = std::max(DistanceTo(yard, place, hits), 0.0f);
        if (distance > 40) continue;
        add(distance, _roads->FindOn(yard.road, place).height, 1);
        edge = std::min(edge, distance);
    }
    const float nearness = 1 - Smooth(8, 24, edge);
    if (nearness <= 0) return FarGround(place);
    const float height = sum / weights;
    return nearness >= 1 ? height : glm::mix(FarGround(place), height, nearness);
}

float GroundShape::Sea(Vec2 place) const {
    if (_shore.empty()) return 0;
    const int column = std::clamp(int(place.x - _shoreWest), 0, int(_shore.size()) - 1);
    return _shore[std::size_t(column)] - place.y;
}

}  // namespace cook
