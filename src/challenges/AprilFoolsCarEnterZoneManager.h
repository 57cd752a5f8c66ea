// In season, zones of the district lend a car that isn't the player's.
#pragma once
#include "challenges/ChallengeGameplayProcessManager.h"

class AprilFoolsCarEnterZoneManager final : public Object {
public:
    AprilFoolsCarEnterZoneManager(ProceedTcs proceedTcs, const Ref<DistrictDefinition>& districtDefinition,
                                  std::shared_ptr<const ICarProvider> carProvider,
                                  const Ref<ChallengeGameplayProcessManager>& challengeGameplayProcessManager);
    ~AprilFoolsCarEnterZoneManager() override;

private:
    struct State;
    std::shared_ptr<State> _state;
};
