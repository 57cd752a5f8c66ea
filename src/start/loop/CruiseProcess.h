// Driving where one likes, in one district, until something leads elsewhere: the map, a link, a long absence.
//
// A leg is a stretch of it. What stays in the district, such as a journey to another place or a photo, ends the leg and
// begins the next one.
#pragma once
#include "app/navigation/DistrictNavReqs.h"
#include "cars/CarManager.h"
#include "cars/ICarProvider.h"
#include "foundation/DestroyOnDispose.h"
#include "realtime/OnlineCruiseSessionManager.h"
#include "realtime/SessionClients.h"

class ChallengeGameplayProcessManager;
class GameplayHudScreen;
class RacePortalManager;

class CruiseProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    static Task<QvrNavigationRequestRef> Run(Ref<SessionClients> sessionClients,
                                             std::shared_ptr<const ICarProvider> carProvider,
                                             Ref<DistrictDefinition> districtDefinition, CancelToken ct);

    // Whether the request leads somewhere in the district itself.
    static bool CanPotentiallyHandleNavReqInPlace(const QvrNavigationRequestRef& navigationRequest,
                                                  const Ref<DistrictDefinition>& currentDistrict);
    ::GameServerClient& GameServerClient() const { return _sessionClients->GameServerClient(); }
    FIELDS(CruiseProcess, PhotoModeDisabledLocale)

private:
    struct Leg {
        ProceedTcs Proceed;
        Ref<ChallengeGameplayProcessManager> Challenges;
    };
    Task<QvrNavigationRequestRef> DoRun(CancelToken ct);
    Owned<OnlineCruiseSessionManager> JoinOthers();
    Task<QvrNavigationRequestRef> DriveLeg(CancelToken ct);
    GameplayHudScreen& ShowHud(const Leg& leg, CancelToken ct);
    void OpenMap(const Leg& leg) const;
    Task<> TakePhotos(Leg leg, CancelToken ct);
    Task<> GiveLessons(Leg leg, Ref<RacePortalManager> portals, CancelToken ct);
    CarManager& Car() const { return _carProvider->ActiveCar(); }

    Ref<LocalizedString> PhotoModeDisabledLocale;
    Ref<SessionClients> _sessionClients;
    std::shared_ptr<const ICarProvider> _carProvider;
    Ref<DistrictDefinition> _district;
    Ref<OnlineCruiseLobby> _lobby;
};
