// Driving where one likes, in one district, until something leads elsewhere.
#pragma once
#include "app/navigation/DistrictNavReqs.h"
#include "cars/ICarProvider.h"
#include "foundation/DestroyOnDispose.h"
#include "realtime/SessionClients.h"

class CruiseProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    static Task<QvrNavigationRequestRef> Run(Ref<SessionClients> sessionClients,
                                             std::shared_ptr<const ICarProvider> carProvider,
                                             Ref<DistrictDefinition> districtDefinition, CancelToken ct);
    FIELDS(CruiseProcess, PhotoModeDisabledLocale)

private:
    Task<QvrNavigationRequestRef> DoRun(CancelToken ct);
    Task<QvrNavigationRequestRef> DriveLeg(CancelToken ct);
    ::GameServerClient& GameServerClient() const { return _sessionClients->GameServerClient(); }

    Ref<LocalizedString> PhotoModeDisabledLocale;
    Ref<SessionClients> _sessionClients;
    std::shared_ptr<const ICarProvider> _carProvider;
    Ref<DistrictDefinition> _district;
};
