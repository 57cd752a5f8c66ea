/*
 * Runs the two drift races, where points decide who is ahead. In each physics step a runner asks
 * GoesOn whether its drive lasts, then switches scoring on or off. The attack race shows the time
 * left and warns before it runs out; the sprint shows the distance left and puts a time limit on
 * an opponent who is still driving when the player has finished. The displays read runners through
 * lambdas that hold references or the race itself, so both must outlive them.
 */
#include "races/DriftRaces.h"

#include "engine/core/Time.h"
#include "gamedata/tricks/TrickTypes.h"
#include "hud/ChallengeScreens.h"
#include "model/RaceScore.h"

REGISTER_TYPE(DriftAttackGameplayProcess);
REGISTER_TYPE(DriftSprintGameplayProcess);

static bool IsDrift(const TrickState& trick) {
    // The cast gives null for other kinds of tricks and for a missing definition, so neither
    // counts as a drift.
    return dynamic_cast<const DriftTrickDefinition*>(trick.TrickDefinition.Get()) != nullptr;
}

DriftRunner::DriftRunner(::CarManager& carManager, const Ref<RacePath>& racePath)
    : CourseRunner(carManager, racePath), _scoreTracker(&carManager, &IsDrift) {}

void DriftRunner::Score(bool counts) {
    // FollowCourse calls this in every physics step, so only a change may act; otherwise tracking
    // would be started or stopped over and over.
    if (counts == _scoreTracker.IsTracking()) return;
    if (counts)
        _scoreTracker.StartTracking();
    else
        _scoreTracker.StopTracking(true);
}

Task<> DriftRunner::FollowCourse(CancelToken ct) {
    // Stops scoring on cancellation or an exception too. After a normal end the last step has
    // already done so, and this call returns at once.
    const Scope banks([this] { Score(false); });
    for (bool goesOn = true; goesOn;) {
        co_await NextPhysicsStep(ct);
        goesOn = GoesOn();
        // A tracking problem only pauses the scoring; the drive itself goes on and scores again
        // once the problem is gone.
        Score(goesOn && !RacePathEntityTracker()->HasTrackingProblem());
    }
}

bool DriftSprintRunner::GoesOn() {
    Progress = Percent::FromZeroToOne(RacePathEntityTracker()->CurrentTargetTrackT());
    // Each call takes time off, so GoesOn may be called only once per step. With 0.01 seconds
    // left, a step of 0.02 gives -0.01 and ends the drive; without a limit only the end of the
    // path does.
    if (_remainingTime) *_remainingTime -= Seconds(Time::DeltaTime());
    return !RacePathEntityTracker()->IsOpenTrackComplete() && (!_remainingTime || *_remainingTime > 0);
}

// -------------------------------------------------------------------------------------------------------------- both

bool DriftRace::IsPlayerFirst() const {
    const auto* opponent = Opponent<DriftRunner>();
    return !opponent || RaceScore::IsAhead(ScoreType::Points, Player<DriftRunner>().Points(), opponent->Points());
}

RacePositionDisplayConfig DriftRace::WithScoreOf(const RaceRunner& runner, RacePositionDisplayConfig config) const {
    const auto points = [&drifter = static_cast<const DriftRunner&>(runner)] {
        return Culture::Current().FormatNumber(drifter.Points(), "N0");
    };
    return std::move(config).WithScore(points, [] { return std::string("PTS"); });
}

// ------------------------------------------------------------------------------------------------------------ attack

void DriftAttackGameplayProcess::Describe(RaceHudScreenBuilder& hud) const {
    DriftRace::Describe(hud);
    hud.WithTimeInfoDisplay([this] { return Player<DriftAttackRunner>().RemainingTime(); });
}

Subscription DriftAttackGameplayProcess::Announce(const RaceNotifications& notifications) const {
    // Raises the notice with an empty text, unlike CourseRace, which adds how many checkpoints
    // were passed.
    return Player<CourseRunner>().RacePathEntityTracker()->OnCheckpointPassed.Subscribe(
        [=](int) { notifications->Raise(RaceNotificationType::CheckpointPassed, {}); });
}

RuntimeDisposeCallback DriftAttackGameplayProcess::WarnOfEnd() const {
    constexpr Seconds warningTime = 10;
    auto& screen = TimeoutWarningScreen::Instantiate(Player<DriftAttackRunner>().RemainingTime(), warningTime);
    // The callback can't wait for an asynchronous disposal, so it starts one and lets it finish by
    // itself.
    return RuntimeDisposeCallback([screen = Ref(&screen)] { DisposeDestroyAsync(screen).Forget(); });
}

// ------------------------------------------------------------------------------------------------------------ sprint

void DriftSprintGameplayProcess::Describe(RaceHudScreenBuilder& hud) const {
    DriftRace::Describe(hud);
    hud.WithDistanceInfoDisplay([this] { return Player<DriftSprintRunner>().UnitsRemaining(); });
}

void DriftSprintGameplayProcess::PlayerHasFinished() const {
    auto* opponent = Opponent<DriftSprintRunner>();
    // An opponent who has already finished is left alone; only one still driving gets the limit
    // that GoesOn counts down.
    if (opponent && !opponent->Finished()) opponent->SetRemainingTime(TimeoutDuration);
}

RaceEndCondition DriftSprintGameplayProcess::EndCondition() const {
    // Reads the player's state at the moment of the call, so the answer is only right once the
    // drive is over. A forfeit doesn't wait for the opponent.
    if (Player<RaceRunner>().State() == RaceRunnerBase::States::Forfeit) return EndWhenPlayerFinishes{};
    return EndWhenAllPlayersFinish{[this]() -> TimeSpan {
        const auto* opponent = Opponent<DriftSprintRunner>();
        return opponent ? opponent->GetRemainingTime().ToTimeSpan() : TimeSpan(0);
    }};
}
