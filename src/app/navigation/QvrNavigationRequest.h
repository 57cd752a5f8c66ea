// Where the game goes next. Every place ends with a request for the next one, and the first that is made wins: the
// place's own screens make them, as do links, the map, maintenance and a long absence.
//
//   const ProceedTcs proceed;                                   a place's pending way out
//   proceed.TrySet(std::make_shared<BlackmarketNavReq>());
//   co_return co_await proceed.Get();
//
// What leads into a district stands in DistrictNavReqs.h.
#pragma once
#include <memory>

#include "gamedata/cars/CarDealerDefinition.h"

struct QvrNavigationRequest {
    virtual ~QvrNavigationRequest() = default;

protected:
    QvrNavigationRequest() = default;
};
using QvrNavigationRequestRef = std::shared_ptr<const QvrNavigationRequest>;
using ProceedTcs = Completion<QvrNavigationRequestRef>;

// None where it is a request of another kind.
template<class T>
std::shared_ptr<const T> RequestAs(const QvrNavigationRequestRef& request) {
    return std::dynamic_pointer_cast<const T>(request);
}

struct GarageNavReq final : QvrNavigationRequest {
    bool FirstLocation = false;  // after the sign-in
    std::string BuildShareId;    // opens a shared build
    std::string LobbyCode;       // joins the cruise of that code
};

struct CarDealerNavReq final : QvrNavigationRequest {
    explicit CarDealerNavReq(Ref<::CarDealerDefinition> carDealerDefinition, Ref<CarDefinition> deepLinkedCar = {})
        : CarDealerDefinition(carDealerDefinition), DeepLinkedCar(deepLinkedCar) {}
    Ref<::CarDealerDefinition> CarDealerDefinition;
    Ref<CarDefinition> DeepLinkedCar;  // shown first
};

struct BlackmarketNavReq final : QvrNavigationRequest {};

// Ends the game's loop: a new run begins, or the program ends.
struct TerminateNavReq final : QvrNavigationRequest {
    explicit TerminateNavReq(bool shutDownGame = false) : ShutDownGame(shutDownGame) {}
    bool ShutDownGame;
};
