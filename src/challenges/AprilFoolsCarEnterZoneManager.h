// In the first week of April, zones of the district lend a car that isn't the player's.
#pragma once
#include "challenges/ChallengeGameplayProcessManager.h"

class AprilFoolsCarEnterZone;

class AprilFoolsCarEnterZoneManager final : public Object {
public:
    AprilFoolsCarEnterZoneManager(ProceedTcs proceedTcs, const Ref<DistrictDefinition>& districtDefinition,
                                  std::shared_ptr<const ICarProvider> carProvider,
                                  const Ref<ChallengeGameplayProcessManager>& challengeGameplayProcessManager);
    ~AprilFoolsCarEnterZoneManager() override;

    static bool IsSeason(DateTime utcNow);

private:
    std::vector<Ref<AprilFoolsCarEnterZone>> _portals;  // none out of season
    Subscription _attemptStarted, _attemptEnded;
};
