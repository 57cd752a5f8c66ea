#include "races/kinds/TimedRaces.h"

REGISTER_TYPE(SprintGameplayProcess);
REGISTER_TYPE(CircuitGameplayProcess);

Task<> SprintRunner::FollowCourse(CancelToken ct) {
    while (!RacePathEntityTracker()->IsOpenTrackComplete()) {
        co_await NextPhysicsStep(ct);
        Progress = Percent::FromZeroToOne(RacePathEntityTracker()->CurrentTargetTrackT());
    }
}

Task<> CircuitRunner::FollowCourse(CancelToken ct) {
    const auto& tracker = *RacePathEntityTracker();
    while (tracker.ClosedTrackLapCount() < _totalLaps) {
        LapsCompleted = tracker.ClosedTrackLapCount();
        Progress = Percent::OfTotal(tracker.CurrentTargetTrackT() + float(LapsCompleted), float(_totalLaps));
        co_await NextFrame(ct);
    }
}

// ------------------------------------------------------------------------------------------------------------ both

bool TimedRace::IsPlayerFirst() const {
    constexpr float allowance = 0.2f;  // metres, so that two who drive side by side don't change places all the time
    const auto* opponent = Opponent<TimedRunner>();
    return !opponent || Player<TimedRunner>().UnitsTraveled() > opponent->UnitsTraveled() - allowance;
}

void TimedRace::Describe(RaceHudScreenBuilder& hud) const {
    CourseRace::Describe(hud);
    hud.WithTimeInfoDisplay([this] { return Player<RaceRunner>().TimeTaken(); });
}

// ---------------------------------------------------------------------------------------------------------- sprint

void SprintGameplayProcess::Describe(RaceHudScreenBuilder& hud) const {
    TimedRace::Describe(hud);
    hud.WithDistanceInfoDisplay([this] { return Player<TimedRunner>().UnitsRemaining(); });
}

// --------------------------------------------------------------------------------------------------------- circuit

void CircuitGameplayProcess::Setup() {
    TimedRace::Setup();
    RacePathLine->SetLapCount(Laps);
}

void CircuitGameplayProcess::Describe(RaceHudScreenBuilder& hud) const {
    TimedRace::Describe(hud);
    hud.WithLapsInfoDisplay([this] { return Player<CircuitRunner>().LapsCompleted; }, [this] { return Laps; });
}

// Counted over all laps. The line at which a lap ends is the one at which the next begins.
Subscription CircuitGameplayProcess::Announce(const RaceNotifications& notifications) const {
    return Player<CourseRunner>().RacePathEntityTracker()->OnCheckpointPassed.Subscribe([=, this](int index) {
        const int checkpoints = int(RacePath->Checkpoints().size()) - 1;
        notifications->Raise(
            RaceNotificationType::CheckpointPassed,
            fmt::format("{}/{}", index + Tracker().ClosedTrackLapCount() * checkpoints, checkpoints * Laps));
    });
}
