/*
 * Gives races along a path their trackers, start pose and displays. Each runner creates a tracker
 * for its own car and destroys it on disposal. The race's Setup calls the base first, because it
 * then needs the player's runner, and binds the flares, the road line and the checkpoint icons to
 * that runner's tracker. The tracking display, the minimap entry and the checkpoint notices use
 * the same tracker.
 */
#include "races/kinds/CourseRace.h"

#include "engine/core/DynamicTypeName.h"
#include "foundation/VectorUtility.h"
#include "map/RacePathCheckpointMinimapIcons.h"

CourseRunner::CourseRunner(::CarManager& carManager, const Ref<RacePath>& racePath) : RaceRunner(carManager) {
    // The tracker gets an object of its own instead of sitting on the car, so Dispose can destroy
    // its owner and leave the car alone.
    auto& object = SceneObject::Create(DynamicTypeNameOf(*this) + ": RacePathEntityTracker");
    _racePathEntityTracker = &object.AddComponent<::RacePathEntityTracker>();
    _racePathEntityTracker->Setup(racePath, &carManager.Owner());
}

void CourseRunner::Dispose() {
    RaceRunner::Dispose();
    if (_racePathEntityTracker) Destroy(&_racePathEntityTracker->Owner());
}

PosAndRot CourseRace::GetSpawnPoint() const {
    auto [position, tangent, up] = RacePath->PrimarySpline()->Evaluate(0.0f);
    // Where ground is found, the start takes its height and slope; otherwise the spline's own
    // position and up direction stay.
    if (const auto ground = RacePath->TryGetGround(position)) {
        position = ground.point;
        up = ground.normal;
        // Removes the part of the tangent that points along the normal, so the car faces along the
        // ground. With up (0, 1, 0), a tangent of (0, 0.6, 0.8) becomes (0, 0, 0.8), which is no
        // longer of unit length.
        tangent -= up * glm::dot(tangent, up);
    }
    return {position, LookRotation(tangent, up)};
}

void CourseRace::Setup() {
    RaceKind::Setup();
    const auto& tracker = Player<CourseRunner>().RacePathEntityTracker();
    RacePathFlareDecorator->Setup(RacePath, Color());
    RacePathFlareDecorator->BindRacePathEntityTracker(tracker);
    RacePathLine->SetColor(Color());
    RacePathLine->BindRacePathEntityTracker(tracker);
    const auto& icons = GameDatabase::First<MinimapIconTemplates>();
    Owner().AddComponent<RacePathCheckpointMinimapIcons>().Setup(
        RacePath, tracker, icons.TargetCheckpointIcon.GetIcon(Color()), icons.NextCheckpointIcon.GetIcon(Color()));
}

RuntimeDisposeCallback CourseRace::ShowOnMinimap() const {
    using Icons = MinimapIconCollection;
    return Icons::Instance().AddScope(std::make_shared<Icons::RacePathEntry>(
        *Config.ContractRace, Icons::Visibility::Minimap, Player<CourseRunner>().RacePathEntityTracker()));
}

void CourseRace::Describe(RaceHudScreenBuilder& hud) const {
    hud.WithTrackingProblemDisplay([this] { return Tracker().TrackingProblem(); },
                                   [this] { return Tracker().WayToTarget(); });
}

Subscription CourseRace::Announce(const RaceNotifications& notifications) const {
    return Player<CourseRunner>().RacePathEntityTracker()->OnCheckpointPassed.Subscribe([=, this](int index) {
        // One is taken off the total but not off the index: with five checkpoints, passing index 4
        // reads "4/4".
        notifications->Raise(RaceNotificationType::CheckpointPassed,
                             fmt::format("{}/{}", index, RacePath->Checkpoints().size() - 1));
    });
}
