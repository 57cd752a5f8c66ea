#include "cooker/city/Route.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace cook {
namespace {

constexpr float CornerDistance = 25, CornerHandle = 15;

// Along one road, in shares of its length: backwards where it ends before it begins. Closed roads go on over 1.
struct Leg {
    const Road* road;
    float from, to;

    float Direction() const { return to > from ? 1.0f : -1.0f; }
    void Shorten(float start, float end) {
        from += start / road->line.Length() * Direction();
        to -= end / road->line.Length() * Direction();
    }
};

Leg LegBetween(const RoadMap& roads, const std::string& from, const std::string& to) {
    for (const auto& road : roads.Roads()) {
        const auto& points = road.plan->Points;
        const int count = int(points.size());
        const auto share = [&](int point) {
            return point < road.line.CurveCount() ? road.line.ShareAt({point, 0}) : 1;
        };
        for (int i = 0; i < road.line.CurveCount(); ++i) {
            const auto &first = points[std::size_t(i)], &second = points[std::size_t((i + 1) % count)];
            if (first == from && second == to) return {&road, share(i), share(i + 1)};
            if (first == to && second == from) return {&road, share(i + 1), share(i)};
        }
    }
    throw std::runtime_error(fmt::format("no road leads from \"{}\" to \"{}\"", from, to));
}

std::vector<SplineKnot> KnotsOf(Leg leg) {
    if (leg.to < leg.from) {
        auto knots = KnotsOf({leg.road, leg.to, leg.from});
        std::ranges::reverse(knots);
        for (auto& knot : knots) std::swap(knot.TangentIn, knot.TangentOut);
        return knots;
    }
    const float turns = std::floor(leg.from);
    return leg.road->line.Part(leg.from - turns, leg.to - turns).Knots();
}

void TurnInto(std::vector<SplineKnot>& way, std::vector<SplineKnot> next) {
    auto& last = way.back();
    last.TangentOut = glm::normalize(last.TangentIn) * -CornerHandle;
    next.front().TangentIn = glm::normalize(next.front().TangentOut) * -CornerHandle;
    way.insert(way.end(), next.begin(), next.end());
}

}  // namespace

std::vector<std::string> PointsOf(std::string_view route) {
    std::vector<std::string> points;
    while (!route.empty()) {
        const auto end = std::min(route.find('>'), route.size());
        points.emplace_back(route.substr(0, end));
        route.remove_prefix(std::min(end + 1, route.size()));
    }
    return points;
}

Spline FollowRoute(const RoadMap& roads, std::string_view route) {
    const auto points = PointsOf(route);
    if (points.size() < 2) throw std::runtime_error(fmt::format("the route \"{}\" needs two points", route));
    std::vector<Leg> legs;
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        Leg leg = LegBetween(roads, points[i], points[i + 1]);
        if (!legs.empty() && legs.back().road == leg.road && legs.back().Direction() == leg.Direction()) {
            // Straight on. Closed roads are counted on over their end.
            legs.back().to += leg.to - leg.from;
            continue;
        }
        legs.push_back(leg);
    }
    const bool isLoop = points.front() == points.back();
    std::vector<SplineKnot> way;
    if (isLoop) {
        // The first leg is cut in two at the start line: its beginning comes last.
        Leg beginning = legs.front();
        beginning.to = beginning.from + StartDistance / beginning.road->line.Length() * beginning.Direction();
        legs.front().Shorten(StartDistance, 0);
        if (legs.back().road == beginning.road && legs.back().Direction() == beginning.Direction())
            legs.back().to += beginning.to - beginning.from;
        else
            legs.push_back(beginning);
    }
    for (std::size_t i = 0; i < legs.size(); ++i) {
        legs[i].Shorten(i > 0 ? CornerDistance : 0, i + 1 < legs.size() ? CornerDistance : 0);
        if (i == 0)
            way = KnotsOf(legs[i]);
        else
            TurnInto(way, KnotsOf(legs[i]));
    }
    if (isLoop) {
        way.front().TangentIn = way.back().TangentIn;
        way.pop_back();
    }
    return Spline(std::move(way), isLoop);
}

}  // namespace cook
