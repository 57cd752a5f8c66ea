/*
 * Purchases of cars, items, packs and currencies go one way here: a rule of the model says whether
 * the purchase is allowed, a refusal carries its reason, the cost is taken, and then the goods are
 * given. BuyFromBlackmarket checks and takes the cost but leaves the giving to its callers.
 * Exchange does all of it for currencies.
 */
#include "localserver/calls/Calls.h"
#include "localserver/progress/Difficulty.h"
#include "localserver/progress/Payments.h"
#include "localserver/progress/Rewards.h"
#include "localserver/progress/Trackables.h"
#include "model/BlackmarketPurchase.h"
#include "model/CarPurchase.h"
#include "model/CurrencyExchange.h"
#include "model/OwnedItems.h"
#include "model/UnlockAllItems.h"

static void PurchaseCar(Caller& caller, const WhichCar& car, const Requests::CarPurchase& purchase) {
    const auto colour = purchase.StockColorOptionIndex;
    // The index comes from the request and has to fit the car's list: three colours allow 0 to 2.
    if (colour < 0 || colour >= int(car->StockColorOptions.size())) throw BadCall("The car has no such colour.");
    RefuseIf(CarPurchase::WhyNot(*car, caller.progress.Model(), caller.now));
    // The price may depend on the time, so the check, the price and the payment share one moment.
    Payments::Take(caller.progress, car->Cost(caller.now), caller.now);
    Rewards::GiveCar(caller, car, colour);
    Trackables::Count(caller.progress, GameDatabase::First<TrackableTypes>().CarPurchase);
    Difficulty::NoticeCarPurchase(caller.progress.ChangeNotes());
    caller.service.mails.Send(caller.record.account, MailOccasion::FirstCar, caller.now);
}

static void BuyFromBlackmarket(Caller& caller, const WhichCar& car, const EarnableDefinition& offer) {
    RefuseIf(BlackmarketPurchase::WhyNot(offer, caller.Model(car), caller.Purse()));
    Payments::Take(caller.progress, BlackmarketPurchase::CostOf(offer, *car), caller.now);
}

// The offer may be of any type that the exchange rule accepts. Cost and contents come separately,
// because each kind of offer has its own way to tell them.
static void Exchange(Caller& caller, const auto& offer, const CurrencyBundle& cost, const CurrencyBundle& contents) {
    RefuseIf(CurrencyExchange::WhyNot(offer, caller.progress.Model()));
    Payments::Take(caller.progress, cost, caller.now);
    Rewards::GiveCurrency(caller, contents);
}

void AddPurchaseCalls(CallTable& table) {
    table.Add(Operations::PurchaseCar, PurchaseCar);
    table.Add(Operations::PurchaseFromBlackmarket, [](Caller& caller, const WhichCar& car, const Operations::Item& item,
                                                      const Requests::BlackmarketPurchase& how) {
        BuyFromBlackmarket(caller, car, *item);
        Rewards::GiveItem(caller, car, item);
        if (how.AutoInstall) {
            auto& build = caller.progress.ChangeBuild(car);
            // The item goes on top of the build as it is now, and the result replaces the stored
            // build. Without AutoInstall the item is merely owned.
            build = OwnedItems::ApplyEarnablesToCarBuild(build, {item});
        }
    });
    table.Add(Operations::PurchaseCarItemPack,
              [](Caller& caller, const WhichCar& car, const Ref<CarItemPackPurchaseDefinition>& pack) {
                  BuyFromBlackmarket(caller, car, *pack);
                  // The pack itself is noted on the car besides its rewards, which become the
                  // player's in the next step.
                  caller.progress.ChangeCar(car).PurchasedItemPackDefinitions.push_back(pack);
                  Rewards::Give(caller, car, pack->Rewards);
              });
    table.Add(Operations::UnlockAllRegularItems, [](Caller& caller, const WhichCar& car) {
        const auto& model = caller.Model(car);
        RefuseIf(UnlockAllItems::WhyNot(model, caller.Purse()));
        // The items are listed before anything is paid or given, so the loop below does not depend
        // on an offer that may change with each gift.
        const auto items = model.GetUnlockAllRegularItemsOfferItems();
        Payments::Take(caller.progress, UnlockAllItems::CostFor(model), caller.now);
        for (const auto& item : items) Rewards::GiveItem(caller, car, item);
    });

    table.Add(Operations::PurchaseCurrencyBundle, [](Caller& caller, const Ref<CurrencyBundlePurchase>& purchase) {
        Exchange(caller, *purchase, purchase->Cost, purchase->Contents);
    });
    table.Add(Operations::PurchaseCurrency, [](Caller& caller, const Ref<SingleCurrencyRegularPurchase>& purchase) {
        Exchange(caller, *purchase, purchase->Cost(), purchase->Contents());
    });
    table.Add(Operations::ProcessCurrencyOfferPurchase,
              [](Caller& caller, const Requests::CurrencyOfferPurchase& request) {
                  // The request only chooses the portions. Cost and reward are both worked out
                  // here from the same offer, so what is paid fits what is given.
                  const CurrencyOffer offer{request.CashPortionDefinition, request.RacePassPortionDefinition,
                                            request.ContractTokenPortionDefinition};
                  Exchange(caller, offer, CurrencyExchange::CostOf(offer), offer.GetRewardedCurrency());
              });
}
