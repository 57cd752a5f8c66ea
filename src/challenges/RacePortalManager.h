// The races of one cruise that the active car's contracts ask for: where each begins stands a portal. Near it the
// player can pay and start, which ends the cruise with the race.
#pragma once
#include "challenges/ChallengeGameplayProcessManager.h"

class RacePortal;

class RacePortalManager final : public Object {
public:
    RacePortalManager(ProceedTcs proceedTcs, const Ref<GameServerClient>& gameServerClient,
                      std::shared_ptr<const ICarProvider> carProvider,
                      const Ref<ChallengeGameplayProcessManager>& challengeGameplayProcessManager, bool disableAll);
    ~RacePortalManager() override;

    std::vector<Ref<RacePortal>> ActivePortals() const;  // those that are bound

private:
    struct State;
    std::shared_ptr<State> _state;
};
