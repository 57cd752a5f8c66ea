// What there is to beat in a challenge. Each kind of challenge shows its own, the others hide.
#pragma once
#include "engine/ui/Label.h"
#include "model/player/Contract.h"

class IChallengeActivityUiComponent {
public:
    virtual void Setup(const Ref<ContractChallenge>& contractChallenge) = 0;

protected:
    ~IChallengeActivityUiComponent() = default;
};

class SprintTrialTargetTimeComponent final : public Component, public IChallengeActivityUiComponent {
public:
    void Setup(const Ref<ContractChallenge>& contractChallenge) override;
    FIELDS(SprintTrialTargetTimeComponent, _time)

private:
    Ref<Label> _time;
};

class DriftTrialTargetScoreComponent final : public Component, public IChallengeActivityUiComponent {
public:
    void Setup(const Ref<ContractChallenge>& contractChallenge) override;
    FIELDS(DriftTrialTargetScoreComponent, _score)

private:
    Ref<Label> _score;
};
