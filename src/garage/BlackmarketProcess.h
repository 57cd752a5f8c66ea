// Undertow: rare parts, tried on the car before they are bought. It ends with a request for the next place.
#pragma once
#include <variant>

#include "app/navigation/QvrNavigationRequest.h"
#include "foundation/DestroyOnDispose.h"
#include "realtime/CarMeetSessionManager.h"
#include "realtime/SessionClients.h"

class GarageState;

class BlackmarketProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    static Task<QvrNavigationRequestRef> Run(Ref<SessionClients> sessionClients, CancelToken ct);
    FIELDS(BlackmarketProcess, _blackmarket, _travelingTo)

private:
    struct HomeNavReq {
        bool InitialEntry = false;
    };
    struct BrowsePremiumItemsNavReq {};
    struct BrowseCarItemPackPurchasesNavReq {};
    struct LeaveNavReq {};
    struct ExitNavReq {
        QvrNavigationRequestRef QvrNavigationRequest;
    };
    using BaseNavReq =
        std::variant<HomeNavReq, BrowsePremiumItemsNavReq, BrowseCarItemPackPurchasesNavReq, LeaveNavReq, ExitNavReq>;
    using Answer = Completion<BaseNavReq>;

    Task<QvrNavigationRequestRef> DoRun(CancelToken ct);
    Task<QvrNavigationRequestRef> HandleNavLoop(CancelToken ct);

    // A step each, which yields the next request.
    Task<BaseNavReq> Do(HomeNavReq home, CancelToken ct);
    Task<BaseNavReq> Do(BrowsePremiumItemsNavReq, CancelToken ct);
    Task<BaseNavReq> Do(BrowseCarItemPackPurchasesNavReq, CancelToken ct);
    Task<BaseNavReq> Do(LeaveNavReq, CancelToken ct);

    bool IsOwned(const EarnableDefinition& offer) const;
    void Buy(const Ref<CarEarnableDefinition>& item, const Answer& answer, const CancelToken& ct);
    void Buy(const Ref<CarItemPackPurchaseDefinition>& pack, const Answer& answer, const CancelToken& ct);
    const Ref<Car>& ActiveCar() const { return _gameServerClient->GameData().ActiveCar(); }
    template<class T>
    std::vector<Ref<T>> Offers() const;

    Ref<LocalizedString> _blackmarket;  // its name
    Ref<LocalizedString> _travelingTo;  // {0} the name
    Ref<GameServerClient> _gameServerClient;
    Ref<CarMeetClient> _carMeetClient;
    Ref<CarMeetSessionManager> _carMeetSession;  // while the visit lasts
    Ref<GarageState> _state;                     // while the visit lasts
};
