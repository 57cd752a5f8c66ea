// Races that the faster driver wins: a sprint leads from the first checkpoint to the last, a circuit round a loop for a
// number of laps.
#pragma once
#include "foundation/Percent.h"
#include "races/kinds/CourseRace.h"

// How far it is counts in metres, over all laps.
class TimedRunner : public CourseRunner {
public:
    Percent Progress;
    float UnitsTraveled() const { return Progress.Value0To1() * Distance(); }
    float UnitsRemaining() const { return (1 - Progress.Value0To1()) * Distance(); }
    float ScoringValue() const override { return float(TotalSeconds(TimeTaken())); }

protected:
    using CourseRunner::CourseRunner;
    virtual float Distance() const { return CourseLength(); }
};

class SprintRunner : public TimedRunner {
protected:
    using TimedRunner::TimedRunner;
    Task<> FollowCourse(CancelToken ct) override;
};
using SprintPlayerRunner = PlayerRunner<SprintRunner>;
using SprintRaceOpponentReplayRunner = OpponentReplayRunner<SprintRunner>;

class CircuitRunner : public TimedRunner {
public:
    int LapsCompleted = 0;

protected:
    CircuitRunner(::CarManager& carManager, const Ref<RacePath>& racePath, int laps)
        : TimedRunner(carManager, racePath), _totalLaps(laps) {}
    float Distance() const override { return CourseLength() * float(_totalLaps); }
    Task<> FollowCourse(CancelToken ct) override;

private:
    int _totalLaps;
};
using CircuitPlayerRunner = PlayerRunner<CircuitRunner>;
using CircuitOpponentReplayRunner = OpponentReplayRunner<CircuitRunner>;

class TimedRace : public CourseRace {
protected:
    bool IsPlayerFirst() const override;
    void Describe(RaceHudScreenBuilder& hud) const override;
};

class SprintGameplayProcess final : public TimedRace {
public:
    Owned<RaceRunner> MakeRunner(CarManager& car, const Ghost& ghost) const override {
        return Make<SprintPlayerRunner, SprintRaceOpponentReplayRunner>(car, ghost, RacePath);
    }
    FIELDS_OF_DERIVED(SprintGameplayProcess, CourseRace)

private:
    void Describe(RaceHudScreenBuilder& hud) const override;
};

class CircuitGameplayProcess final : public TimedRace {
public:
    Owned<RaceRunner> MakeRunner(CarManager& car, const Ghost& ghost) const override {
        return Make<CircuitPlayerRunner, CircuitOpponentReplayRunner>(car, ghost, RacePath, Laps);
    }
    FIELDS_OF_DERIVED(CircuitGameplayProcess, CourseRace, Laps)

private:
    void Setup() override;
    void Describe(RaceHudScreenBuilder& hud) const override;
    Subscription Announce(const RaceNotifications& notifications) const override;

    int Laps = 2;
};
