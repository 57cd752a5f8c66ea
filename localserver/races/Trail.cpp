#include "localserver/races/Trail.h"

#include "foundation/VectorUtility.h"

namespace {

using Keyframes = std::vector<const CarReplayKeyframe*>;

int FrameOf(const CarReplayKeyframe* keyframe) { return keyframe->Frame.Index; }

// Of several at one frame, games follow the first.
Keyframes KeyframesOf(const CarReplay& drive) {
    Keyframes all;
    for (const auto& keyframe : drive.Keyframes)
        if (all.empty() || all.back()->Frame != keyframe.Frame) all.push_back(&keyframe);
    return all;
}

bool IsComplete(const Keyframes& keyframes, const CarReplay& drive) {
    const auto isGap = [](const auto* one, const auto* next) {
        return FrameOf(next) <= FrameOf(one) || FrameOf(next) > FrameOf(one) + CarReplayConsts::KeyframeInterval;
    };
    if (keyframes.empty() || FrameOf(keyframes.front()) != 0 || FrameOf(keyframes.back()) != drive.Frames() - 1 ||
        std::ranges::adjacent_find(keyframes, isGap) != keyframes.end())
        return false;
    // Games put the car there after the keyframe.
    return std::ranges::all_of(drive.Teleportations, [&](const CarTeleportation& teleportation) {
        constexpr float tolerance = 1;  // metres
        const auto known = std::ranges::lower_bound(keyframes, teleportation.Frame.Index, {}, FrameOf);
        return known != keyframes.end() && (*known)->Frame == teleportation.Frame &&
               glm::distance((*known)->CarState.RigidbodyState.Position, teleportation.Position) < tolerance;
    });
}

}  // namespace

std::optional<std::vector<Moment>> Trail::Of(const CarReplay& drive) {
    const auto keyframes = KeyframesOf(drive);
    if (!IsComplete(keyframes, drive)) return {};
    std::vector<Moment> trail;
    for (std::size_t i = 0; i + 1 < keyframes.size(); ++i) {
        const auto &from = keyframes[i]->CarState.RigidbodyState, &to = keyframes[i + 1]->CarState.RigidbodyState;
        constexpr int step = 6;
        const int first = FrameOf(keyframes[i]), frames = FrameOf(keyframes[i + 1]) - first;
        const float seconds = float(frames) / CarReplayConsts::FramesPerSecond;
        for (int frame = 0; frame < frames; frame += step) {
            const float t = float(frame) / float(frames), u = 1 - t;
            const Vec3 place = from.Position * (u * u * (1 + 2 * t)) + from.Velocity * (seconds * t * u * u) +
                               to.Position * (t * t * (1 + 2 * u)) - to.Velocity * (seconds * t * t * u);
            trail.push_back({first + frame, VectorUtility::SwizzleXZ(place), frame == 0 ? keyframes[i] : nullptr});
        }
    }
    const auto* end = keyframes.back();
    trail.push_back({FrameOf(end), VectorUtility::SwizzleXZ(end->CarState.RigidbodyState.Position), end});
    return trail;
}
