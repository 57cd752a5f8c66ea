/*
 * Gives a player without a car their first one and leads visits to the dealer and the black market
 * straight on to the garage.
 */
#include "start/StandIns.h"

#include "gamedata/GameDatabase.h"
#include "model/CarPurchase.h"

Task<QvrNavigationRequestRef> CarDealerProcess::Run(Ref<SessionClients> sessionClients, Ref<CarDealerDefinition> dealer,
                                                    Ref<CarDefinition>, CancelToken ct) {
    auto& client = sessionClients->GameServerClient();
    const auto toGarage = std::make_shared<const GarageNavReq>();
    // Whoever owns a car already passes through without buying another.
    if (!client.GameData().Cars().empty()) co_return toGarage;
    const auto canBuy = [&](const Ref<CarDefinition>& car) {
        return !CarPurchase::WhyNot(*car, client.GameData(), QvrTime::UtcNow());
    };
    // WhyNot yields a reason against a purchase, so the first car in the order of SoldCars that
    // has none is taken.
    const auto car = std::ranges::find_if(dealer->SoldCars, canBuy);
    if (car == dealer->SoldCars.end()) throw std::runtime_error("There is no car for a new player");
    const auto& colours = (*car)->StockColorOptions;
    const auto bought =
        co_await client.PurchaseCar(*car, *std::ranges::find(colours, true, &StockColorOption::IsDefault), ct);
    // The purchase comes first, because what it returns is what gets activated.
    co_await client.SetCarAsActive(bought, ct);
    co_return toGarage;
}

Task<QvrNavigationRequestRef> BlackmarketProcess::Run(Ref<SessionClients>, CancelToken) {
    co_return std::make_shared<const GarageNavReq>();
}
