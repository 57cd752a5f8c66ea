/*
 * Sells a player the missing currency for credits, in separate steps that the caller puts in
 * order. Find works out an offer without changing anything, Ask shows it and returns the choice,
 * and only Buy goes to the server.
 */
#include "store/transactions/OfferRoad.h"

#include "gamedata/GameDatabase.h"
#include "shell/Openers.h"
#include "ui/LoadingIndicator.h"

std::optional<CurrencyOffer> OfferRoad::Find(const CurrencyBundle& wanted, const CurrencyBundle& wallet) {
    CurrencyOffer offer;
    if (!GameDatabase::First<CurrencyOfferData>().TryGenerateOffer(wanted, wallet, offer)) return std::nullopt;
    return offer;
}

Task<bool> OfferRoad::Ask(OfferScreenBuilder screen, const CurrencyOffer& offer, CancelToken ct) {
    // Shared, because the purchase handler is copied into the screen and must set the same flag
    // that is read here after closing. Any other way out leaves it false.
    const auto isAccepted = std::make_shared<bool>(false);
    co_await screen.WithCurrencyCost(GameDatabase::First<CurrencyTypes>().Credits->CreateBundle(offer.GetCreditCost()))
        .OnPurchase([isAccepted] {
            *isAccepted = true;
            return Finished(PurchaseContinuation::CloseOfferScreen);
        })
        .Show(ct);
    co_return *isAccepted;
}

Task<> OfferRoad::Buy(Ref<GameServerClient> client, CurrencyOffer offer, CancelToken ct) {
    // Held by the coroutine, so the indicator goes when the call ends, also when it throws.
    const auto waiting =
        LoadingIndicator::Instance()->ShowScope({}, LoadingIndicatorFeature::FullScreenLoadingIndicator);
    co_await client->ProcessCurrencyOfferPurchase(offer, ct);
}

Task<> OfferRoad::ExplainRacePasses(Ref<GameServerClient> client, CurrencyBundle shortfall, CancelToken ct) {
    // A shortfall without race passes ends here, and without an explainer set nothing is shown.
    if (shortfall.AmountOf(GameDatabase::First<CurrencyTypes>().RacePasses) < 1) co_return;
    if (const auto& explainer = Openers::All().RacePassExplainer) co_await explainer(client, ct);
}
