// What all attempts have alike: the way to the start line, the introduction and the end.
#pragma once
#include "cars/CarManager.h"
#include "challenges/ChallengeGameplayProcess.h"
#include "engine/assets/DataAsset.h"
#include "engine/scene/LayerSet.h"

// Touching one of these layers ends an attempt.
class CommonChallengeSettings final : public DataAsset {
public:
    LayerSet CancelCollisionLayers;
    FIELDS(CommonChallengeSettings, CancelCollisionLayers)

    bool IsCancelledBy(const CarManager& car) const {
        return (LayerMask(car.GetCarSimulatorState().Body.Synced.CollisionLayers) & CancelCollisionLayers) != 0;
    }
};

class AttemptSteps {
public:
    // Behind the black cover, with the car held.
    static Task<> InTheDark(Ref<CarManager> car, std::function<Task<>()> work);
    // The same, with the car at its start line and every prop whole again.
    static Task<> GoToStart(Ref<CarManager> car, PosAndRot start, std::function<void()> prepare, CancelToken ct);
    // The title, the help where it is asked for, and the lights. The car is held until they turn green.
    static Task<> Introduce(Ref<CarManager> car, Ref<ContractChallenge> challenge, bool showInstructions,
                            CancelToken ct);

    // Shows how the attempt ended, until it is clear what the player wants next. While they are asked the car brakes.
    // Who wants to skip but cannot pay reads so, and chooses again.
    template<class AttemptScreen>
    static Task<ChallengeAttemptEndAction> ShowEnd(ChallengeGameplayProcessBase::Attempt attempt,
                                                   Ref<ContractChallenge> challenge, Ref<GameServerClient> client,
                                                   Ref<CarManager> car, Ref<AttemptScreen> screen,
                                                   Ref<ChallengeHudScreen> hud, CancelToken ct) {
        const auto failure = attempt->FailureType;
        return ShowEnd(
            attempt, challenge, client, car, hud,
            [screen, failure] { return failure ? screen->EndInFailure(failure) : screen->EndInSuccess(); }, ct);
    }

private:
    static Task<ChallengeAttemptEndAction> ShowEnd(ChallengeGameplayProcessBase::Attempt attempt,
                                                   Ref<ContractChallenge> challenge, Ref<GameServerClient> client,
                                                   Ref<CarManager> car, Ref<ChallengeHudScreen> hud,
                                                   std::function<Task<>()> showResult, CancelToken ct);
};
