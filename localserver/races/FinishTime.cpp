#include "localserver/races/FinishTime.h"

#include <limits>

#include "foundation/VectorUtility.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/activities/DriveTime.h"
#include "gamedata/activities/MarkerReach.h"
#include "localserver/races/Trail.h"

namespace {

constexpr float Never = std::numeric_limits<float>::infinity();

// The finish.
struct Line {
    Vec2 place{0}, direction{0};
    int times = 1;  // that it has to be crossed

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

Line FinishOf(const RaceDefinition& race) {
    const auto& path = race.Ui().RacePath;
    const auto& way = path.Positions;
    const Vec2 before = path.IsClosed ? way.back() : way[way.size() - 2], line = path.IsClosed ? way[0] : way.back();
    return {line, VectorUtility::DirectionTo(before, path.IsClosed ? way[1] : line), LapsOf(race)};
}

// Whoever drives from one place to the next is there on the way, too.
float DistanceBetween(Vec2 from, Vec2 to, Vec2 place) {
    const Vec2 way = to - from;
    const float length = glm::dot(way, way);
    const float share = length > 0 ? std::clamp(glm::dot(place - from, way) / length, 0.0f, 1.0f) : 0;
    return glm::distance(from + way * share, place);
}

// How far from its middle a goal counts. Games want cars nearer, but those may turn unseen between two keyframes.
constexpr float Farthest = 15;  // metres

// Counts again once the car has left it. Where it starts does not count.
float TimeAtLine(const Line& line, const std::vector<Moment>& trail) {
    bool hasLeft = false;
    int times = 0;
    Vec2 before = trail.front().place;
    for (const auto& moment : trail) {
        const Vec2 from = std::exchange(before, moment.place);
        hasLeft = hasLeft || glm::distance(from, line.place) >= Farthest;
        if (!hasLeft || !line.IsBefore(from) || line.IsBefore(moment.place) ||
            DistanceBetween(from, moment.place, line.place) >= Farthest)
            continue;
        if (++times == line.times) return moment.Seconds();
        hasLeft = false;
    }
    return Never;
}

// When a game collects it. Where the trail does not come as near as that, its nearest moment counts.
float TimeAtMarker(Vec2 marker, const std::vector<Moment>& trail) {
    float nearest = Farthest, time = Never;
    Vec2 before = trail.front().place;
    for (const auto& moment : trail) {
        const float distance = DistanceBetween(std::exchange(before, moment.place), moment.place, marker);
        if (distance < nearest) nearest = distance, time = moment.Seconds();
        if (nearest < MarkerReach) break;
    }
    return time;
}

}  // namespace

std::optional<float> FinishTime::Of(const CarReplay& drive, const RaceDefinition& race) {
    const auto& path = race.Ui().RacePath;
    const auto& markers = race.Ui().Markers.MarkerPositions;
    if (markers.empty() && (!path.HasRacePath || path.Positions.size() < 2)) return {};
    const auto trail = Trail::Of(drive);
    if (!trail) return Never;
    if (markers.empty()) return TimeAtLine(FinishOf(race), *trail);
    float last = 0;
    for (const auto& marker : markers) last = std::max(last, TimeAtMarker(marker, *trail));
    return last;
}
