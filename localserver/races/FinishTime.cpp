#include "localserver/races/FinishTime.h"

#include <limits>

#include "foundation/VectorUtility.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/activities/DriveTime.h"
#include "localserver/races/Trail.h"

namespace {

constexpr float Never = std::numeric_limits<float>::infinity();

// Where drivers have to be, and how often.
struct Goal {
    Vec2 place{0};
    float reach = 0;
    Vec2 direction{0};  // of a line that has to be crossed; a marker has none
    int times = 1;

    bool IsBefore(Vec2 car) const {
        constexpr float tolerance = 1;  // metres
        return glm::dot(car - place, direction) < -tolerance;
    }
};

int LapsOf(const RaceDefinition& race) {
    for (const auto& time : GameDatabase::GetAllElementsNonAlloc<DriveTime>())
        if (time->Activity == &race) return time->Laps;
    return 1;
}

std::vector<Goal> GoalsOf(const RaceDefinition& race) {
    constexpr float ofMarker = 12, ofLine = 15;
    const auto& [portal, start, path, markers] = race.Ui();
    std::vector<Goal> goals;
    for (const auto& place : markers.MarkerPositions) goals.push_back({place, ofMarker});
    if (!goals.empty() || !path.HasRacePath || path.Positions.size() < 2) return goals;
    const auto& way = path.Positions;
    const Vec2 before = path.IsClosed ? way.back() : way[way.size() - 2], line = path.IsClosed ? way[0] : way.back();
    return {{line, ofLine, VectorUtility::DirectionTo(before, path.IsClosed ? way[1] : line), LapsOf(race)}};
}

// Whoever drives from one place to the next is there on the way, too.
float DistanceBetween(Vec2 from, Vec2 to, Vec2 place) {
    const Vec2 way = to - from;
    const float length = glm::dot(way, way);
    const float share = length > 0 ? std::clamp(glm::dot(place - from, way) / length, 0.0f, 1.0f) : 0;
    return glm::distance(from + way * share, place);
}

// A line counts again once the car has left it. Where it starts does not count.
float TimeAt(const Goal& goal, const std::vector<Moment>& trail) {
    const bool isLine = goal.direction != Vec2(0);
    bool hasLeft = !isLine;
    int times = 0;
    Vec2 before = trail.front().place;
    for (const auto& moment : trail) {
        const Vec2 from = std::exchange(before, moment.place);
        hasLeft = hasLeft || glm::distance(from, goal.place) >= goal.reach;
        const bool isCrossed = !isLine || (goal.IsBefore(from) && !goal.IsBefore(moment.place));
        if (!hasLeft || !isCrossed || DistanceBetween(from, moment.place, goal.place) >= goal.reach) continue;
        if (++times == goal.times) return moment.Seconds();
        hasLeft = false;
    }
    return Never;
}

}  // namespace

std::optional<float> FinishTime::Of(const CarReplay& drive, const RaceDefinition& race) {
    const auto goals = GoalsOf(race);
    if (goals.empty()) return {};
    const auto trail = Trail::Of(drive);
    if (!trail) return Never;
    float last = 0;
    for (const auto& goal : goals) last = std::max(last, TimeAt(goal, *trail));
    return last;
}
