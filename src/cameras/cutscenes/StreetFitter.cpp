/*
 * Fits a cutscene made for flat ground to the street it stands on. The places are put on the
 * ground first; after that, flights that look at something are drawn towards it until a sphere of
 * the camera's size gets through. Authored places are remembered from the first call, so fitting
 * again starts from them and not from earlier results.
 */
#include "cameras/cutscenes/StreetFitter.h"

#include "engine/physics/Physics.h"

static constexpr float Climb = 4;          // metres by which the street may rise or fall over the cutscene
static constexpr float CameraSize = 0.3f;  // radius of what must get through

void StreetFitter::SetOnGround(const SceneObject& cutscene) const {
    for (const auto& [place, authored] : _authored) {
        Vec3 position = cutscene.ToWorld(authored);
        const Vec3 flat = cutscene.ToWorld(authored * Vec3{1, 0, 1});
        // The ray starts 4 m above the cutscene's own plane and ends 4 m below it. Ground found at
        // height 2 lifts a place authored at 1.5 to 3.5; where none is found, the place stays as
        // authored.
        if (const auto ground = Physics::Raycast(flat + Up * Climb, -Up, 2 * Climb, MaskOf(Layer::Drivable)))
            position = ground.point + Up * authored.y;
        place->SetPosition(position);
    }
}

static bool IsFree(const PointToPointCameraTrack& track, Vec3 from, Vec3 to) {
    const Vec3 seen = track.LookAt()->Position();
    for (const float way : {0.0f, 0.25f, 0.5f, 0.75f, 1.0f}) {
        const Vec3 view = glm::mix(from, to, way) - seen;
        if (Physics::SphereCast(seen, CameraSize, glm::normalize(view), glm::length(view),
                                MaskOf(Layer::Drivable, Layer::Wall)))
            return false;
    }
    return true;
}

static void KeepClear(const PointToPointCameraTrack& track) {
    if (!track.LookAt()) return;
    const Vec3 seen = track.LookAt()->Position(), from = track.From().Position(), to = track.To().Position();
    // The shares are of the first distance, read before the loop, so an end 10 m off is tried at
    // 10, 8, 6.5 and so on down to 3.
    for (const float share : {1.0f, 0.8f, 0.65f, 0.5f, 0.4f, 0.3f}) {
        track.From().SetPosition(glm::mix(seen, from, share));
        track.To().SetPosition(glm::mix(seen, to, share));
        if (IsFree(track, track.From().Position(), track.To().Position())) return;
    }
}

void StreetFitter::Fit(SceneObject& cutscene, const std::vector<Ref<CameraTrackBase>>& tracks) {
    if (_authored.empty())
        cutscene.EachInHierarchy([&](SceneObject& place) {
            if (&place != &cutscene && !place.GetComponent<Camera>())
                _authored.emplace_back(&place, cutscene.ToLocal(place.Position()));
        });
    SetOnGround(cutscene);
    for (const auto& track : tracks)
        if (const auto* flight = track->As<PointToPointCameraTrack>()) KeepClear(*flight);
}
