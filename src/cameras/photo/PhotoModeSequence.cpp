/*
 * Holds the ordered keyframes of a film and turns them into tracks that can be followed by
 * distance. An edit changes the list first and raises its event afterwards, so listeners see the
 * new state. Bake splits the list at the cuts, lays a cubic curve through each group of places and
 * samples it into points, and Evaluate blends two neighbouring points for a given distance. Tracks
 * hold copies of the places, so a later edit shows up only after another Bake. SmoothDamp is
 * separate from this and eases one camera state towards another, step by step.
 */
#include "cameras/photo/PhotoModeSequence.h"

#include "foundation/SpringUtility.h"
#include "foundation/VectorUtility.h"

// The velocities in the state are both read and updated, so successive steps of one movement must
// pass the same state.
CameraLocationKeyframe CameraLocationKeyframe::SmoothDamp(const CameraLocationKeyframe& current,
                                                          const CameraLocationKeyframe& target,
                                                          const SmoothDampParams& params, SmoothDampState& state,
                                                          float dt) {
    const auto damp = SpringUtility::SmoothDamp;
    CameraLocationKeyframe next;
    for (int axis = 0; axis < 3; ++axis)
        next.PosAndRot.Position[axis] =
            damp(current.PosAndRot.Position[axis], target.PosAndRot.Position[axis], state.PosVelocity[axis],
                 params.PositionSmoothTime, params.PositionMaxSpeed, dt);
    // Rotation keeps no velocity and covers a share of the remaining turn instead: a setting of 8
    // at 1/60 second gives about 0.13. Clamping stops a long frame from turning past the target.
    next.PosAndRot.Rotation = glm::slerp(current.PosAndRot.Rotation, target.PosAndRot.Rotation,
                                         MathUtility::Clamp01(params.RotationSmoothTime * dt));
    const CameraFraming &from = current.Framing, &to = target.Framing;
    for (int axis = 0; axis < 2; ++axis)
        next.Framing.LensShift[axis] = damp(from.LensShift[axis], to.LensShift[axis], state.LensShiftVelocity[axis],
                                            params.LensShiftSmoothTime, params.LensShiftMaxSpeed, dt);
    next.Framing.FocalLength = damp(from.FocalLength, to.FocalLength, state.FocalLengthVelocity,
                                    params.FocalLengthSmoothTime, params.FocalLengthMaxSpeed, dt);
    next.Framing.Tilt = damp(from.Tilt, to.Tilt, state.TiltVelocity, params.TiltSmoothTime, params.TiltMaxSpeed, dt);
    return next;
}

// ------------------------------------------------------------------------------------------------------------ sequence

int PhotoModeSequence::IndexOf(const Keyframe& keyframe) const {
    const auto found = std::ranges::find(_keyframes, keyframe);
    return found == _keyframes.end() ? -1 : int(found - _keyframes.begin());
}

bool PhotoModeSequence::HasPlaces() const {
    return std::ranges::any_of(_keyframes, [](const Keyframe& keyframe) {
        return dynamic_cast<const CameraLocationKeyframe*>(keyframe.get()) != nullptr;
    });
}

void PhotoModeSequence::AddKeyframe(Keyframe keyframe) {
    _keyframes.push_back(keyframe);
    OnKeyframeAdded.Raise(keyframe);
}

void PhotoModeSequence::RemoveKeyframe(const Keyframe& keyframe) {
    // The argument may refer to an element of the list itself, as it does from Clear, and erasing
    // would change or destroy it. The copy keeps the keyframe valid for the event.
    const Keyframe removed = keyframe;
    if (std::erase(_keyframes, removed) > 0) OnKeyframeRemoved.Raise(removed);
}

// Removes one by one from the back, so that listeners hear of each keyframe.
void PhotoModeSequence::Clear() {
    while (!_keyframes.empty()) RemoveKeyframe(_keyframes.back());
}

void PhotoModeSequence::Move(const Keyframe& keyframe, int places) {
    const int from = IndexOf(keyframe), to = from + places;
    // An unknown keyframe, or a step past either end, changes nothing and raises no event.
    if (from < 0 || to < 0 || to >= int(_keyframes.size())) return;
    std::swap(_keyframes[std::size_t(from)], _keyframes[std::size_t(to)]);
    OnKeyframesMoved.Raise();
}

// -------------------------------------------------------------------------------------------------------------- tracks

using Group = std::vector<CameraLocationKeyframe>;

// Each cut closes the current group and opens another. Cut, A, cut, cut, B, C first gives five
// steps of grouping that end as {}, {A}, {}, {B, C}, and then {A}, {B, C}.
static std::vector<Group> GroupsOf(const PhotoModeSequence& sequence) {
    std::vector<Group> groups(1);
    for (const auto& keyframe : sequence.Keyframes()) {
        if (const auto* place = dynamic_cast<const CameraLocationKeyframe*>(keyframe.get()))
            groups.back().push_back(*place);
        else
            groups.emplace_back();
    }
    // Cuts at either end or next to each other leave empty groups. They must go, because a track
    // without points would break Evaluate, which reads the last one.
    std::erase_if(groups, [](const Group& group) { return group.empty(); });
    return groups;
}

// How the curve passes a place.
static Vec3 TangentAt(const Group& group, std::size_t i) {
    // The first and last place have one neighbour only and stand in for the missing one
    // themselves, so the tangent there is just the step to or from that neighbour.
    const std::size_t before = i == 0 ? 0 : i - 1, after = std::min(i + 1, group.size() - 1);
    return group[after].PosAndRot.Position - group[before].PosAndRot.Position;
}

static CameraTrack BakeGroup(const Group& group, float minTrackDistance) {
    constexpr int Steps = 512;
    constexpr float Spacing = 0.1f;  // metres between points
    CameraTrack track;
    for (std::size_t i = 0; i + 1 < group.size(); ++i) {
        const Vec3 start = group[i].PosAndRot.Position, end = group[i + 1].PosAndRot.Position;
        // The control points lie a quarter of the tangent away from each place. Both segments that
        // meet at a place use the same tangent, so the curve passes it without a corner.
        const Vec3 leaves = start + TangentAt(group, i) / 4.0f, arrives = end - TangentAt(group, i + 1) / 4.0f;
        for (int step = 0; step <= Steps; ++step) {
            const float s = float(step) / Steps, r = 1 - s;
            // The blend supplies rotation and framing; its straight-line position is replaced by
            // the curve's below.
            auto point = CameraLocationKeyframe::Lerp(group[i], group[i + 1], s);
            point.PosAndRot.Position =
                r * r * r * start + 3 * r * r * s * leaves + 3 * r * s * s * arrives + s * s * s * end;
            if (!track.Points.empty()) {
                const float way = glm::distance(track.Points.back().PosAndRot.Position, point.PosAndRot.Position);
                // Skipping close samples thins the 512 steps to points at least 0.1 apart, and
                // drops the start of a segment where it repeats the end of the one before.
                if (way < Spacing) continue;
                track.TotalLength += way;
            }
            track.Points.push_back(point);
        }
    }
    // A single place never enters the loop and has length 0, so it becomes a track of the minimum
    // length with one point. Other short groups get that length too, with their places as the
    // points.
    if (track.TotalLength < minTrackDistance) track = {minTrackDistance, group};
    return track;
}

std::vector<CameraTrack> CameraTrack::Bake(const PhotoModeSequence& sequence, float minTrackDistance) {
    std::vector<CameraTrack> tracks;
    for (const auto& group : GroupsOf(sequence)) tracks.push_back(BakeGroup(group, minTrackDistance));
    return tracks;
}

CameraTrack::Place CameraTrack::Evaluate(float distance, EasingFunction easing) const {
    const int last = int(Points.size()) - 1;
    // Also covers a track of length 0, which would otherwise lead to a division by zero below.
    if (distance >= TotalLength) return {Points.back(), true};
    // Easing acts on the share of the length, which is then spread over the point indices: with 83
    // points, a linear half lands on index 41.
    const float way = EasingFunctions::Ease(easing, distance / TotalLength) * float(last);
    // The limits here and on i + 1 keep both indices inside the list; a track with one point
    // blends that point with itself.
    const int i = std::clamp(int(std::floor(way)), 0, last);
    return {CameraLocationKeyframe::Lerp(Points[std::size_t(i)], Points[std::size_t(std::min(i + 1, last))],
                                         way - float(i)),
            false};
}
