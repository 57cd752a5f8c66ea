#include "cooker/city/RoadMap.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace cook {

Road::Sample Road::At(float along) const {
    if (plan->IsClosed) along -= std::floor(along / length) * length;
    const float place = std::clamp(along / Spacing(), 0.0f, float(samples.size() - 1));
    const auto first = std::min(std::size_t(place), samples.size() - 2);
    const float share = place - float(first);
    const auto &a = samples[first], &b = samples[first + 1];
    return {glm::mix(a.position, b.position, share), glm::normalize(glm::mix(a.direction, b.direction, share)),
            glm::mix(a.height, b.height, share)};
}

RoadMap::RoadMap(const DistrictPlan& plan) : _plan(&plan) {
    Vec2 low{1e9f}, high{-1e9f};
    for (const auto& road : plan.Roads) {
        std::vector<Vec3> points;
        for (const auto& point : road.Points) points.push_back(plan.Points.at(point));
        Road made{&road, Spline::Through(points, road.IsClosed)};
        // Evenly spaced on the ground: climbs must not squeeze the samples.
        const int fine = int(made.line.Length() * 4);
        std::vector<float> lengths{0};
        Vec2 last = OnGround(made.line.Evaluate(0).position);
        for (int i = 1; i <= fine; ++i) {
            const Vec2 next = OnGround(made.line.Evaluate(float(i) / float(fine)).position);
            lengths.push_back(lengths.back() + glm::distance(last, next));
            last = next;
        }
        made.length = lengths.back();
        const int count = int(std::round(made.length));
        std::size_t piece = 0;
        for (int i = 0; i <= count; ++i) {
            const float along = made.length * float(i) / float(count);
            while (piece + 2 < lengths.size() && lengths[piece + 1] < along) ++piece;
            const float share = (along - lengths[piece]) / (lengths[piece + 1] - lengths[piece]);
            const auto [position, tangent, up] = made.line.Evaluate((float(piece) + share) / float(fine));
            made.samples.push_back({OnGround(position), glm::normalize(OnGround(tangent)), position.y});
            low = glm::min(low, OnGround(position)), high = glm::max(high, OnGround(position));
        }
        for (int knot = 0; knot < int(road.Points.size()); ++knot) {
            const float t = knot < made.line.CurveCount() ? made.line.ShareAt({knot, 0}) : 1;
            made.knots.push_back(lengths[std::size_t(std::round(t * float(fine)))]);
        }
        _roads.push_back(std::move(made));
    }
    _low = low - Reach, _high = high + Reach;
    FindJunctions();
    MakeCells();
    EaseHeights();
}

// A road comes level with those before it in the plan, whose own way stays as it is.
void RoadMap::EaseHeights() {
    constexpr float Approach = 35;
    std::vector<RoadHit> hits;
    for (std::size_t r = 1; r < _roads.size(); ++r)
        for (auto& sample : _roads[r].samples) {
            FindNear(sample.position, hits);
            for (const auto& hit : hits) {
                if (std::size_t(hit.road) >= r) continue;
                const float way =
                    std::clamp((hit.distance - _roads[std::size_t(hit.road)].HalfWidth()) / Approach, 0.0f, 1.0f);
                sample.height = glm::mix(hit.height, sample.height, way * way * (3 - 2 * way));
            }
        }
}

int RoadMap::RoadNamed(std::string_view id) const {
    for (std::size_t i = 0; i < _roads.size(); ++i)
        if (_roads[i].plan->Id == id) return int(i);
    throw std::runtime_error(fmt::format("there is no road \"{}\"", id));
}

void RoadMap::FindJunctions() {
    for (const auto& [name, position] : _plan->Points) {
        Junction junction{name, position, {}};
        int roads = 0;
        for (int r = 0; r < int(_roads.size()); ++r) {
            const auto& road = _roads[std::size_t(r)];
            const auto& points = road.plan->Points;
            const auto found = std::ranges::find(points, name);
            if (found == points.end()) continue;
            ++roads;
            const float along = road.knots[std::size_t(found - points.begin())];
            for (const bool isForward : {true, false}) {
                const float out = along + (isForward ? 28.0f : -28.0f);
                if (!road.plan->IsClosed && (out < 0 || out > road.length)) continue;
                const Vec2 way = road.At(out).position - OnGround(position);
                junction.arms.push_back({r, isForward, std::atan2(way.y, way.x)});
            }
        }
        if (roads < 2) continue;
        std::ranges::stable_sort(junction.arms, {}, &Junction::Arm::angle);
        _junctions.push_back(std::move(junction));
    }
}

void RoadMap::MakeCells() {
    _columns = int(std::ceil((_high.x - _low.x) / CellSize));
    const int rows = int(std::ceil((_high.y - _low.y) / CellSize));
    _cells.resize(std::size_t(_columns * rows));
    const float radius = CellSize * 0.7072f;
    for (int cell = 0; cell < int(_cells.size()); ++cell) {
        const Vec2 centre = _low + (Vec2(cell % _columns, cell / _columns) + 0.5f) * CellSize;
        for (int r = 0; r < int(_roads.size()); ++r) {
            const auto& samples = _roads[std::size_t(r)].samples;
            const int count = int(samples.size());
            constexpr int Stride = 8;
            float nearest = 1e9f;
            for (int i = 0; i < count; i += Stride)
                nearest = std::min(nearest, glm::distance(samples[std::size_t(i)].position, centre));
            // Whatever is nearest to a place in the cell lies within this of its centre.
            const float limit = nearest + 2 * radius + 1;
            if (nearest - Stride - radius > Reach) continue;
            for (int i = 0; i + 1 < count; ++i) {
                if (glm::distance(samples[std::size_t(i)].position, centre) > limit) continue;
                auto& ranges = _cells[std::size_t(cell)];
                if (!ranges.empty() && ranges.back().road == r && ranges.back().last == i)
                    ++ranges.back().last;
                else
                    ranges.push_back({r, std::max(i - 1, 0), i + 1});
            }
        }
    }
}

RoadHit RoadMap::Search(const Range& range, Vec2 place) const {
    const auto& road = _roads[std::size_t(range.road)];
    int best = range.first;
    float nearest = 1e18f, share = 0;
    for (int i = range.first; i < range.last; ++i) {
        const Vec2 start = road.samples[std::size_t(i)].position;
        const Vec2 way = road.samples[std::size_t(i) + 1].position - start, from = place - start;
        const float t = std::clamp(glm::dot(from, way) / glm::dot(way, way), 0.0f, 1.0f);
        const Vec2 off = from - way * t;
        const float squared = glm::dot(off, off);
        if (squared < nearest) nearest = squared, best = i, share = t;
    }
    const auto &a = road.samples[std::size_t(best)], &b = road.samples[std::size_t(best) + 1];
    RoadHit hit;
    hit.road = range.road;
    hit.along = (float(best) + share) * road.Spacing();
    hit.distance = std::sqrt(nearest);
    hit.height = glm::mix(a.height, b.height, share);
    hit.direction = glm::normalize(glm::mix(a.direction, b.direction, share));
    const Vec2 off = place - glm::mix(a.position, b.position, share);
    hit.lateral = glm::dot(off, RightOf(hit.direction)) < 0 ? -hit.distance : hit.distance;
    hit.isBeyondEnd = !road.plan->IsClosed && std::abs(glm::dot(off, hit.direction)) > 0.05f * hit.distance + 0.01f &&
                      (hit.along <= 0 || hit.along >= road.length - 0.001f);
    return hit;
}

void RoadMap::FindNear(Vec2 place, std::vector<RoadHit>& hits) const {
    hits.clear();
    const Vec2 cell = glm::floor((place - _low) / CellSize);
    if (cell.x < 0 || cell.y < 0 || int(cell.x) >= _columns) return;
    const auto index = std::size_t(int(cell.y) * _columns + int(cell.x));
    if (index >= _cells.size()) return;
    for (const auto& range : _cells[index]) {
        const auto hit = Search(range, place);
        if (!hits.empty() && hits.back().road == hit.road) {
            if (hit.distance < hits.back().distance) hits.back() = hit;
        } else {
            hits.push_back(hit);
        }
    }
}

RoadHit RoadMap::FindOn(int road, Vec2 place) const {
    return Search({road, 0, int(_roads[std::size_t(road)].samples.size()) - 1}, place);
}

}  // namespace cook
