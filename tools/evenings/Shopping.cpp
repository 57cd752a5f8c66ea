// What players pay for.
#include "foundation/QvrTime.h"
#include "gamedata/GameDatabase.h"
#include "model/BlackmarketPurchase.h"
#include "model/BuildCheckout.h"
#include "model/CarPurchase.h"
#include "model/CurrencyExchange.h"
#include "model/OwnedItems.h"
#include "model/UnlockAllItems.h"
#include "tools/evenings/Deed.h"

namespace {

// WhyNot gives a reason against the purchase, so its negation leaves the cars that can be had at
// this moment. The other purchases below ask their own WhyNot in the same way, and return an empty
// call where nothing passes.
const Deed BuyCar("buys a car", [](GameServerClient& client) -> Deed::Call {
    const auto car = AnyDefinition<CarDefinition>(
        [&](const auto& one) { return !CarPurchase::WhyNot(one, client.GameData(), QvrTime::UtcNow()); });
    if (!car) return {};
    return [&client, car] { return Drop(client.PurchaseCar(car, car->StockColorOptions.front())); };
});

const Deed TakeCar("takes another car", [](GameServerClient& client) -> Deed::Call {
    const auto& data = client.GameData();
    // Compares addresses, not contents, to leave out the car that is active already. With that one
    // alone in the garage there is nothing to take.
    const auto car = AnyOf(data.Cars(), [&](const Car& one) { return &one != data.ActiveCar().Get(); });
    if (!car) return {};
    return [&client, car] { return client.SetCarAsActive(car); };
});

// Shared by the two deeds below, which differ in the kind of offer and in the server call, given
// as buy. The type is checked first, so WhyNot is asked only about offers of the wanted kind.
template<class Kind>
Deed::Call BuyRare(GameServerClient& client, auto buy) {
    const auto& data = client.GameData();
    const auto car = data.ActiveCar();
    const auto offer = AnyOf(car->PurchasableFromBlackmarket(), [&](const EarnableDefinition& one) {
        return dynamic_cast<const Kind*>(&one) && !BlackmarketPurchase::WhyNot(one, *car, data.Wallet());
    });
    if (!offer) return {};
    // The cast cannot give null here, since the filter above let through only offers for which it
    // succeeds.
    return [&client, car, buy, wanted = Ref(dynamic_cast<Kind*>(offer.Get()))] { return buy(client, car, wanted); };
}
const Deed BuyRarePart("buys a rare part", [](GameServerClient& client) {
    return BuyRare<CarEarnableDefinition>(client, [](GameServerClient& server, const auto& car, const auto& part) {
        return server.PurchaseFromBlackmarket(car, part, true);
    });
});
const Deed BuyPack("buys a pack", [](GameServerClient& client) {
    return BuyRare<CarItemPackPurchaseDefinition>(client,
                                                  [](GameServerClient& server, const auto& car, const auto& pack) {
                                                      return server.PurchaseCarItemPack(car, pack);
                                                  });
});
const Deed BuyEverything("buys all items of a car", [](GameServerClient& client) -> Deed::Call {
    const auto car = client.GameData().ActiveCar();
    if (UnlockAllItems::WhyNot(*car, client.GameData().Wallet())) return {};
    return [&client, car] { return client.UnlockAllRegularItems(car); };
});

// Archived purchases are passed over before CurrencyExchange is asked. The two deeds below use
// this function itself as their maker, once for each type of purchase.
template<class Purchase>
Deed::Call Exchange(GameServerClient& client) {
    const auto purchase = AnyDefinition<Purchase>(
        [&](const Purchase& one) { return !one.Archived && !CurrencyExchange::WhyNot(one, client.GameData()); });
    if (!purchase) return {};
    return [&client, purchase] { return client.PurchaseCurrency(purchase); };
}
const Deed BuyMoney("exchanges money", Deed::PaidOnce(), &Exchange<SingleCurrencyRegularPurchase>);
const Deed BuyBundle("buys a bundle of money", Deed::PaidOnce(), &Exchange<CurrencyBundlePurchase>);

const Deed TakeOffer("takes an offer for what is missing", Deed::PaidOnce(),
                     [](GameServerClient& client) -> Deed::Call {
                         const auto& data = client.GameData();
                         const auto& currencies = GameDatabase::First<CurrencyTypes>();
                         CurrencyOffer offer;
                         // The order matters: TryGenerateOffer fills the offer, and only when it
                         // has succeeded does WhyNot look at it. The offer is made for a price of
                         // 1000 in cash against what the wallet holds, and the call captures its
                         // own copy.
                         if (!GameDatabase::First<CurrencyOfferData>().TryGenerateOffer(
                                 currencies.Cash->CreateBundle(1000), data.Wallet().CurrencyBundle(), offer) ||
                             CurrencyExchange::WhyNot(offer, data))
                             return {};
                         return [&client, offer] { return client.ProcessCurrencyOfferPurchase(offer); };
                     });

const Deed Rebuild("changes the car", [](GameServerClient& client) -> Deed::Call {
    const auto car = client.GameData().ActiveCar();
    // Used twice, to test an item and then to make the build that is sent, so that what passed the
    // test is also what the server gets.
    const auto with = [&](const Ref<CarEarnableDefinition>& item) {
        return OwnedItems::ApplyEarnablesToCarBuild(car->Build(), {item});
    };
    const auto item = AnyOf(car->EarnedDefinitions(), [&](CarEarnableDefinition& one) {
        const auto build = with(&one);
        // An item that the car already wears gives a build without changes and is passed over; a
        // build that the checkout objects to is not tried either.
        return CarBuildDelta::Calculate(car->Build(), build).AnyChanges() &&
               !BuildCheckout::WhyNot(build, client.GameData());
    });
    if (!item) return {};
    return [&client, car, build = with(item)] { return client.UpdateCarBuild(car, build); };
});

// Has no condition, so it can be done at any time and gives the purchases above something to
// spend: 50,000 in cash, and 40 each of credits and contract tokens.
const Deed Earn("earns well", [](GameServerClient& client) -> Deed::Call {
    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    CurrencyBundle wages = currencies.Cash->CreateBundle(50'000);
    for (const auto& currency : {currencies.Credits, currencies.ContractTokens}) wages.Add({currency, 40});
    return [&client, wages] { return client.DebugGiveCurrency(wages); };
});

}  // namespace
