#include "cooker/city/Ramps.h"

#include "cooker/city/Route.h"

namespace cook {

std::vector<Ramp> PlaceRamps(const RoadMap& roads) {
    std::vector<Ramp> ramps;
    for (const auto& plan : roads.Plan().Ramps) {
        if (plan.Route.empty()) {
            const float heading = glm::radians(plan.Heading);
            ramps.push_back({plan.Place, {std::sin(heading), std::cos(heading)}});
            continue;
        }
        const Spline way = FollowRoute(roads, plan.Route);
        const auto [position, tangent, up] = way.Evaluate(plan.Distance / way.Length());
        ramps.push_back({OnGround(position), glm::normalize(OnGround(tangent))});
    }
    return ramps;
}

}  // namespace cook
