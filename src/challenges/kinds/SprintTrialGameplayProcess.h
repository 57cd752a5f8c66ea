// Alone against the clock, from one end of a way to the other: no wall may be touched, no checkpoint missed.
#pragma once
#include "challenges/kinds/PortalChallengeProcess.h"
#include "driving/FlareDecorator.h"
#include "driving/RacePathLine.h"
#include "foundation/Percent.h"
#include "world/Course.h"

// Declared ahead because the two classes need each other: the process holds a Ref to the runner,
// and the runner uses the process's Attempt.
class SprintTrialAttemptRunner;

class SprintTrialGameplayProcess final : public PortalChallengeProcess {
public:
    // Here less is better: the achieved value is the time taken, and an attempt passes when it is
    // not above the target.
    struct Attempt final : ChallengeAttemptBase {
        // The target comes as a number of seconds and is kept as a TimeSpan, so that it can be
        // compared directly with TimeTaken.
        Attempt(float targetTime, const Ref<::ChallengeDefinition>& challengeDefinition)
            : ChallengeAttemptBase(challengeDefinition), TargetTime(Seconds(targetTime).ToTimeSpan()) {}
        TimeSpan TargetTime;
        Percent TrackProgress;
        TimeSpan TimeTaken{0};
        // Given in seconds, like the target value below, so that the two can be compared.
        float AchievedValue() const override { return float(TotalSeconds(TimeTaken)); }
        float TargetValue() const override { return float(TotalSeconds(TargetTime)); }
    };

    const Ref<SprintTrialAttemptRunner>& AttemptRunnerTemplate() const { return _attemptRunnerTemplate; }
    FIELDS_OF_DERIVED(SprintTrialGameplayProcess, PortalChallengeProcess, _attemptRunnerTemplate)

private:
    Task<> PerformAttempt(bool showInstructions, CancelToken ct) override;
    // Serves as the pattern only; PerformAttempt makes a scoped instance of it and runs that.
    Ref<SprintTrialAttemptRunner> _attemptRunnerTemplate;
};

// The way with all that shows it, made anew for each attempt.
class SprintTrialAttemptRunner final : public Component {
public:
    using Attempt = std::shared_ptr<SprintTrialGameplayProcess::Attempt>;

    // Runs on game time: it stands while the game is paused.
    class TimeKeeper {
    public:
        void StartTimer() { _timerActive = true, _startedTime = Time::Now(); }
        void StopTimer() { _timerActive = false, _stoppedTime = Time::Now(); }
        // While running it counts up to now, afterwards to the moment of the stop: started at 100,
        // it gives 12.5 at 112.5, and 30 for good once stopped at 130. The difference is taken in
        // double and only then narrowed, which keeps small steps exact late in a long session.
        Seconds TimeTaken() const { return float((_timerActive ? Time::Now() : _stoppedTime) - _startedTime); }

    private:
        bool _timerActive = false;
        // Both begin at 0, so the time taken is 0 before the first start.
        double _startedTime = 0, _stoppedTime = 0;
    };

    // Fills the members that the other methods rely on, so it has to come before them. It returns
    // what the player chose at the end.
    Task<ChallengeAttemptEndAction> Execute(Attempt attempt, Ref<ContractChallenge> contractChallenge,
                                            Ref<GameServerClient> client,
                                            std::shared_ptr<const ICarProvider> carProvider, bool showInstructions,
                                            CancelToken ct);
    FIELDS(SprintTrialAttemptRunner, _course, _settings, _racePath, _racePathFlareDecorator, _racePathLine)

private:
    Task<> GoToStart(CancelToken ct);
    Task<> Drive(CancelToken ct);
    bool IsOver();
    ChallengeHudScreen& ShowHud(const RaceNotifications& notifications) const;

    Course _course;
    Ref<CommonChallengeSettings> _settings;
    Ref<RacePath> _racePath;
    Ref<RacePathFlareDecorator> _racePathFlareDecorator;
    Ref<RacePathLine> _racePathLine;

    // This and the members below are set by Execute and are not among the FIELDS above.
    Attempt _attempt;
    Ref<ContractChallenge> _contractChallenge;
    Ref<CarManager> _car;
    Ref<RacePathEntityTracker> _tracker;
    TimeKeeper _timeKeeper;
};
