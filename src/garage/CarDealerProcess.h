// A dealer, with every car that is on sale under its lights. It ends with a request for the next place. Without a car
// nobody leaves the first dealer.
#pragma once
#include <variant>

#include "app/navigation/QvrNavigationRequest.h"
#include "engine/audio/AudioClip.h"
#include "foundation/DestroyOnDispose.h"
#include "realtime/CarMeetSessionManager.h"
#include "realtime/SessionClients.h"

class CarDealerPurchaseScreen;
class CarDealerState;

class CarDealerProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    static Task<QvrNavigationRequestRef> Run(Ref<SessionClients> sessionClients, Ref<CarDealerDefinition> dealer,
                                             Ref<CarDefinition> deepLinkedCar, CancelToken ct);

    // Of all dealers, in the order in which they are shown.
    static std::vector<Ref<CarDefinition>> CarsOnSale(DateTime now);
    FIELDS(CarDealerProcess, _travelingToLocation, _purchasing, _needToMakeAPurchaseDialogue,
           _needToMakeAPurchaseDialogueChoices, _carBoughtSound)

private:
    struct HomeNavReq {
        bool InitialEntry = false;
    };
    struct BrowseCarsNavReq {};
    struct LeaveNavReq {};
    struct ExitNavReq {
        QvrNavigationRequestRef QvrNavigationRequest;
    };
    using BaseNavReq = std::variant<HomeNavReq, BrowseCarsNavReq, LeaveNavReq, ExitNavReq>;
    using Answer = Completion<BaseNavReq>;

    Task<QvrNavigationRequestRef> DoRun(Ref<CarDefinition> deepLinkedCar, CancelToken ct);
    Task<QvrNavigationRequestRef> Visit(Ref<CarDefinition> deepLinkedCar, CancelToken ct);
    Task<QvrNavigationRequestRef> HandleNavLoop(BaseNavReq request, CancelToken ct);

    // A step each, which yields the next request.
    Task<BaseNavReq> Do(HomeNavReq home, CancelToken ct);
    Task<BaseNavReq> Do(BrowseCarsNavReq, CancelToken ct);
    Task<BaseNavReq> Do(LeaveNavReq, CancelToken ct);
    void Buy(const Ref<CarDealerPurchaseScreen>& screen, const Answer& answer, const CancelToken& ct);
    Task<> DoCarPurchaseCelebration(Ref<Car> car, CancelToken ct);
    Task<> ShowOff(AsyncScopes& scopes, Ref<Car> car, CancelToken ct);

    Ref<LocalizedString> _travelingToLocation;  // {0} the dealer
    Ref<LocalizedString> _purchasing;
    Ref<LocalizedString> _needToMakeAPurchaseDialogue;
    std::vector<Ref<LocalizedString>> _needToMakeAPurchaseDialogueChoices;
    Ref<AudioClip> _carBoughtSound;

    Ref<GameServerClient> _gameServerClient;
    Ref<CarMeetClient> _carMeetClient;
    Ref<CarMeetSessionManager> _carMeetSession;  // while the visit lasts
    Ref<CarDealerDefinition> _carDealerDefinition;
    std::vector<Ref<CarDefinition>> _allPurchasableCars;
    Ref<CarDealerState> _state;  // while the visit lasts
};
