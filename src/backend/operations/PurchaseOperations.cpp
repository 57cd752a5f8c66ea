/*
 * Buys cars, items and currency from the server and logs an analytics event after each success.
 * Purchases of currency go through BuyMoney, which recognises the repeat of an unanswered call;
 * the others go straight to Send. A failure is thrown from the awaited call, so the event that
 * follows it is not logged.
 */
#include "backend/GameServerClient.h"
#include "backend/QvrFirebase.h"
#include "backend/QvrRestApiException.h"
#include "model/Refusal.h"

Task<> GameServerClient::PurchaseFromBlackmarket(Ref<Car> car, Ref<CarEarnableDefinition> item, bool autoInstall,
                                                 CancelToken ct) {
    co_await Send(Operations::PurchaseFromBlackmarket(car->CarDefinition, item, {autoInstall}), ct);
    QvrFirebase::LogEvent("blackmarket_purchase", "item_id", item->GetId());
}

Task<> GameServerClient::PurchaseCarItemPack(Ref<Car> car, Ref<CarItemPackPurchaseDefinition> pack, CancelToken ct) {
    co_await Send(Operations::PurchaseCarItemPack(car->CarDefinition, pack), ct);
    // Packs share the event name of single items; only the id tells them apart.
    QvrFirebase::LogEvent("blackmarket_purchase", "item_id", pack->GetId());
}

Task<Ref<Car>> GameServerClient::PurchaseCar(Ref<CarDefinition> car, const StockColorOption& stockColorOption,
                                             CancelToken ct) {
    const auto& options = car->StockColorOptions;
    // Options are compared by address, so the caller must pass a reference into this car's own
    // list. An equal copy is not found and ends in the exception below.
    const auto found = std::ranges::find(options, &stockColorOption, [](const auto& option) { return &option; });
    if (found == options.end())
        throw std::runtime_error("Selected stock color option not found in car definition for " + car->DisplayName());
    // The server gets the position in the list, counted from zero: the third option is sent as 2.
    co_await Send(Operations::PurchaseCar(car, {std::int32_t(found - options.begin())}), ct);
    QvrFirebase::LogEvent("car_purchase",
                          {{"item_id", car->GetId()}, {"car_number", std::int64_t(GameData().Cars().size())}});
    co_return &GameData().GetCar(car);
}

// The second try of an unanswered purchase is that same purchase. Where it had been made, the player has the money
// already: as if the server had refused to sell it twice.
Task<> GameServerClient::BuyMoney(ServerCall<GameDataUpdateResponse> call, CancelToken ct) {
    // Asked before the send, while the call is still there to be looked up: it is moved away
    // below.
    const bool isRepeated = _unanswered.IsRepeated(Known(call));
    const CurrencyBundle before = GameData().Wallet().CurrencyBundle();
    co_await Send(std::move(call), ct);
    // For a repeat, an unchanged wallet means that this try added nothing. With 500 before and 500
    // after, the refusal is thrown; with 500 before and 700 after, the purchase went through now
    // and the method returns.
    if (!isRepeated || !GameData().Wallet().CurrencyBundle().HasSameContents(before)) co_return;
    const Refusal refusal{Refusal::PaidBefore};
    throw QvrRestApiException(std::string(refusal.ErrorId), {}, false, refusal.Text(), HttpStatusCode::OK);
}

bool GameServerClient::IsInDoubt(const Ref<SingleCurrencyRegularPurchase>& purchase) const {
    // Builds the same call that PurchaseCurrency would send, but only looks it up.
    return _unanswered.IsRepeated(Known(Operations::PurchaseCurrency(purchase)));
}

Task<> GameServerClient::PurchaseCurrency(Ref<CurrencyBundlePurchase> purchase) {
    // The empty token means that the caller cannot cancel a purchase once it has begun.
    co_await BuyMoney(Operations::PurchaseCurrencyBundle(purchase), {});
    QvrFirebase::LogEvent("currency_bundle_purchase", "item_id", purchase->GetId());
}
Task<> GameServerClient::PurchaseCurrency(Ref<SingleCurrencyRegularPurchase> purchase) {
    co_await BuyMoney(Operations::PurchaseCurrency(purchase), {});
    QvrFirebase::LogEvent("currency_bundle_purchase", "item_id", purchase->GetId());
}

Task<> GameServerClient::ProcessCurrencyOfferPurchase(CurrencyOffer offer, CancelToken ct) {
    Platform platform;
    // Checked before the call is built, because platform has no value until this succeeds.
    if (!PlatformUtility::TryGetBuildPlatform(platform))
        throw std::runtime_error("Unsupported platform for currency offer purchases.");
    co_await BuyMoney(Operations::ProcessCurrencyOfferPurchase(
                          {offer.CashPortion, offer.RacePassPortion, offer.ContractTokenPortion, platform}),
                      ct);
    QvrFirebase::LogEvent("process_currency_offer_purchase");
}

Task<> GameServerClient::UnlockAllRegularItems(Ref<Car> car, CancelToken ct) {
    co_await Send(Operations::UnlockAllRegularItems(car->CarDefinition), ct);
}
