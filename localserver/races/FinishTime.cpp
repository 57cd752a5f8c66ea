#include "localserver/races/FinishTime.h"

#include <limits>

#include "foundation/VectorUtility.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/activities/DriveTime.h"

namespace {

constexpr float Never = std::numeric_limits<float>::infinity();

// Where drivers have to be, and how often.
struct Goal {
    Vec2 place{0};
    float reach = 0;
    int times = 1;
};

struct Moment {
    float seconds = 0;
    Vec2 place{0};
};

int LapsOf(const RaceDefinition& race) {
    for (const auto& time : GameDatabase::GetAllElementsNonAlloc<DriveTime>())
        if (time->Activity == &race) return time->Laps;
    return 1;
}

std::vector<Goal> GoalsOf(const RaceDefinition& race) {
    constexpr float ofMarker = 10, ofLine = 15;
    const auto& [portal, start, path, markers] = race.Ui();
    std::vector<Goal> goals;
    for (const auto& place : markers.MarkerPositions) goals.push_back({place, ofMarker});
    if (goals.empty() && path.HasRacePath)
        goals.push_back({path.IsClosed ? path.Positions.front() : path.Positions.back(), ofLine, LapsOf(race)});
    return goals;
}

// Where a recording says too little, its car could be anywhere.
bool IsComplete(const CarReplay& drive) {
    int last = 0;
    for (const auto& keyframe : drive.Keyframes) {
        const int frame = keyframe.Frame.Index;
        if (frame < last || frame > last + CarReplayConsts::KeyframeInterval) return false;
        last = frame;
    }
    return last == drive.Frames() - 1 && std::ranges::all_of(drive.Teleportations, [&](const auto& teleportation) {
               return drive.FindKeyframe(teleportation.Frame) != nullptr;
           });
}

std::vector<Moment> TrailOf(const CarReplay& drive) {
    std::vector<Moment> trail;
    for (std::size_t i = 0; i + 1 < drive.Keyframes.size(); ++i) {
        const auto &start = drive.Keyframes[i], &end = drive.Keyframes[i + 1];
        const auto &from = start.CarState.RigidbodyState, &to = end.CarState.RigidbodyState;
        constexpr int step = 6;
        const int frames = end.Frame.Index - start.Frame.Index;
        const float seconds = float(frames) / CarReplayConsts::FramesPerSecond;
        for (int frame = 0; frame < frames; frame += step) {
            const float t = float(frame) / float(frames), u = 1 - t;
            const Vec3 place = from.Position * (u * u * (1 + 2 * t)) + from.Velocity * (seconds * t * u * u) +
                               to.Position * (t * t * (1 + 2 * u)) - to.Velocity * (seconds * t * t * u);
            trail.push_back(
                {float(start.Frame.Index + frame) / CarReplayConsts::FramesPerSecond, VectorUtility::SwizzleXZ(place)});
        }
    }
    const auto& end = drive.Keyframes.back();
    trail.push_back({float(end.Frame.Index) / CarReplayConsts::FramesPerSecond,
                     VectorUtility::SwizzleXZ(end.CarState.RigidbodyState.Position)});
    return trail;
}

// Each time when it was nearest. Where it started does not count.
float TimeAt(const Goal& goal, const std::vector<Moment>& trail) {
    bool hasLeft = false;
    int times = 0;
    Moment nearest;
    float distance = goal.reach;
    for (const auto& moment : trail) {
        const float now = glm::distance(moment.place, goal.place);
        if (now >= goal.reach) {
            if (distance < goal.reach && ++times == goal.times) return nearest.seconds;
            hasLeft = true;
            distance = goal.reach;
        } else if (hasLeft && now < distance) {
            distance = now;
            nearest = moment;
        }
    }
    const bool endsThere = distance < goal.reach && ++times == goal.times;
    return endsThere ? nearest.seconds : Never;
}

}  // namespace

std::optional<float> FinishTime::Of(const CarReplay& drive, const RaceDefinition& race) {
    const auto goals = GoalsOf(race);
    if (goals.empty()) return {};
    if (!IsComplete(drive)) return Never;
    const auto trail = TrailOf(drive);
    float last = 0;
    for (const auto& goal : goals) last = std::max(last, TimeAt(goal, trail));
    return last;
}
