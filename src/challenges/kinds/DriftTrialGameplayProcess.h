// As many points as possible in a given time, wherever the car slides, without touching a wall.
#pragma once
#include "challenges/kinds/DriftScore.h"
#include "challenges/kinds/PortalChallengeProcess.h"

class DriftTrialGameplayProcess final : public PortalChallengeProcess {
public:
    struct Attempt final : DriftAttempt {
        using DriftAttempt::DriftAttempt;
        TimeSpan RemainingTime{0};
    };
    FIELDS_OF_DERIVED(DriftTrialGameplayProcess, PortalChallengeProcess, _settings, _time)

private:
    Task<> PerformAttempt(bool showInstructions, CancelToken ct) override;
    Task<> Drive(std::shared_ptr<Attempt> attempt, DriftScoreTracker tracker, CancelToken ct);

    Ref<CommonChallengeSettings> _settings;
    float _time = 40;  // seconds
};
