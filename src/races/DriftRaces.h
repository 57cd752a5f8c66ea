// Races that the better slides win: an attack counts them for a time, a sprint on the way to its end.
#pragma once
#include "driving/ConditionalTrickScoreTracker.h"
#include "foundation/Percent.h"
#include "foundation/Seconds.h"
#include "races/kinds/CourseRace.h"

// Slides count while their driver keeps to the way. Where it loses it, those of before are banked.
class DriftRunner : public CourseRunner {
public:
    // Adds the slides not yet banked to those that are: 300 banked and 50 pending make 350. A
    // slide still open thus counts in ScoringValue as well.
    float Points() const { return _scoreTracker.Score() + _scoreTracker.PendingScore(); }
    float ScoringValue() const override { return Points(); }

protected:
    DriftRunner(::CarManager& carManager, const Ref<RacePath>& racePath);
    virtual bool GoesOn() = 0;  // asked once in each physics step
    // Final, so attack and sprint follow the course alike and differ through GoesOn.
    Task<> FollowCourse(CancelToken ct) final;

private:
    void Score(bool counts);
    ConditionalTrickScoreTracker _scoreTracker;
};

class DriftAttackRunner : public DriftRunner {
public:
    // With a duration of 60 seconds and 45 taken, 15 remain. At exactly 0 the attack is over, as
    // GoesOn asks for more than zero.
    TimeSpan RemainingTime() const { return _duration - TimeTaken(); }

protected:
    DriftAttackRunner(::CarManager& carManager, const Ref<RacePath>& racePath, TimeSpan duration)
        : DriftRunner(carManager, racePath), _duration(duration) {}
    bool GoesOn() override { return RemainingTime() > TimeSpan(0); }

private:
    TimeSpan _duration;
};
using DriftAttackPlayerRunner = PlayerRunner<DriftAttackRunner>;
using DriftAttackOpponentReplayRunner = OpponentReplayRunner<DriftAttackRunner>;

class DriftSprintRunner : public DriftRunner {
public:
    Percent Progress;
    // As current as Progress is: at 0.75 of a course of 2000 units, 0.25 * 2000 = 500 remain.
    float UnitsRemaining() const { return (1 - Progress.Value0To1()) * CourseLength(); }
    void SetRemainingTime(Seconds time) { _remainingTime = time; }  // none: as long as it takes
    // Zero stands both for no limit and for a limit that has run out; only the optional itself
    // tells them apart.
    Seconds GetRemainingTime() const { return _remainingTime.value_or(Seconds::Zero); }

protected:
    using DriftRunner::DriftRunner;
    bool GoesOn() override;

private:
    std::optional<Seconds> _remainingTime;
};
using DriftSprintPlayerRunner = PlayerRunner<DriftSprintRunner>;
using DriftSprintRaceOpponentReplayRunner = OpponentReplayRunner<DriftSprintRunner>;

// Holds what attack and sprint share: who is first, and how a score gets onto the position
// display. The display config comes by value and is given back, so the result has to be used.
class DriftRace : public CourseRace {
protected:
    bool IsPlayerFirst() const override;
    RacePositionDisplayConfig WithScoreOf(const RaceRunner& runner, RacePositionDisplayConfig config) const override;
};

class DriftAttackGameplayProcess final : public DriftRace {
public:
    Owned<RaceRunner> MakeRunner(CarManager& car, const Ghost& ghost) const override {
        // Both runner types build on DriftAttackRunner, so player and ghost get the same duration
        // and the same rule for the end.
        return Make<DriftAttackPlayerRunner, DriftAttackOpponentReplayRunner>(car, ghost, RacePath, Duration);
    }
    FIELDS_OF_DERIVED(DriftAttackGameplayProcess, CourseRace, Duration)

private:
    void Describe(RaceHudScreenBuilder& hud) const override;
    Subscription Announce(const RaceNotifications& notifications) const override;
    RuntimeDisposeCallback WarnOfEnd() const override;

    // Named in FIELDS_OF_DERIVED as a field of this race; 60 is its default.
    Seconds Duration = 60;
};

class DriftSprintGameplayProcess final : public DriftRace {
public:
    Owned<RaceRunner> MakeRunner(CarManager& car, const Ghost& ghost) const override {
        // No time limit is passed: a sprint runner starts without one and can get it through
        // SetRemainingTime.
        return Make<DriftSprintPlayerRunner, DriftSprintRaceOpponentReplayRunner>(car, ghost, RacePath);
    }
    FIELDS_OF_DERIVED(DriftSprintGameplayProcess, CourseRace)

private:
    static constexpr Seconds TimeoutDuration = 20;  // for the ghost, once the player has finished

    void Describe(RaceHudScreenBuilder& hud) const override;
    void PlayerHasFinished() const override;
    RaceEndCondition EndCondition() const override;
};
