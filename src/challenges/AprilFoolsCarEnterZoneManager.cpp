/*
 * Sets up the zones of the loaded scenes in season, or at any time in a development build;
 * otherwise the list stays empty and nothing is subscribed. A click in a zone becomes a navigation
 * request that ends the wait on proceedTcs. While a challenge is attempted the zones are hidden.
 */
#include "challenges/AprilFoolsCarEnterZoneManager.h"

#include "app/navigation/DistrictNavReqs.h"
#include "challenges/kinds/AprilFoolsCarEnterZone.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Build.h"

bool AprilFoolsCarEnterZoneManager::IsSeason(DateTime utcNow) {
    // Cut down to whole days in UTC: the last moment of 7 April still counts, midnight after it
    // doesn't.
    const std::chrono::year_month_day date = std::chrono::floor<std::chrono::days>(utcNow);
    return date.month() == std::chrono::April && date.day() < std::chrono::day(8);
}

AprilFoolsCarEnterZoneManager::AprilFoolsCarEnterZoneManager(
    ProceedTcs proceedTcs, const Ref<DistrictDefinition>& districtDefinition,
    std::shared_ptr<const ICarProvider> carProvider,
    const Ref<ChallengeGameplayProcessManager>& challengeGameplayProcessManager) {
    if (!IsSeason(QvrTime::UtcNow()) && !Build::IsDevelopment()) return;
    for (auto* zone : Scenes::FindAll<AprilFoolsCarEnterZone>(true)) {
        zone->Setup(&carProvider->ActiveCar());
        // The provider is captured, so the active car is the one at the click.
        zone->OnDriveClicked.Add([proceedTcs, districtDefinition, carProvider](const auto& car, auto driveMode) {
            proceedTcs.TrySet(std::make_shared<CruiseWithAprilFoolsCarNavReq>(car, driveMode, districtDefinition,
                                                                              carProvider->ActiveCar().Owner()));
        });
        _portals.emplace_back(zone);
    }
    const auto show = [this](bool isShown) {
        return [this, isShown](auto&&) {
            for (const auto& zone : _portals) zone->Owner().SetActive(isShown);
        };
    };
    _attemptStarted = challengeGameplayProcessManager->OnChallengeAttemptStarted.Subscribe(show(false));
    _attemptEnded = challengeGameplayProcessManager->OnChallengeAttemptEnded.Subscribe(show(true));
}

AprilFoolsCarEnterZoneManager::~AprilFoolsCarEnterZoneManager() {
    // A zone may be destroyed before this manager.
    for (const auto& zone : _portals)
        if (zone) zone->CleanUp();
}
