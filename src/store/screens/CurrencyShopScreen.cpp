/*
 * Sells currency and offers an ad that shortens the wait for free race passes. Setup connects the
 * cards found below the screen to two flows, which are started by clicks and not awaited. A
 * purchase passes a check, a confirmation and the transaction handler, with a flag that keeps a
 * second one out meanwhile. The ad flow works on the client alone, and finds the reward to present
 * by comparing the wallet before and after.
 */
#include "store/CurrencyShopScreen.h"

#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"
#include "model/CurrencyExchange.h"
#include "shell/UiHelper.h"
#include "store/CurrencyWords.h"
#include "store/RewardPresenterScreenBuilder.h"
#include "store/TransactionHandler.h"
#include "ui/LoadingIndicator.h"

void CurrencyShopScreen::Setup(::GameServerClient& gameServerClient, bool watchAdSupported,
                               std::function<void(Ref<CurrencyDefinition>)> walletClickHandler) {
    _gameServerClient = &gameServerClient;
    PlayIntro();
    // Held as a member, since the header content stays for as long as this scope lives.
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .AddBackHandler([this] { OnClose(); })
                             .WithWalletClickHandler(std::move(walletClickHandler))
                             .HidingAnyDynamicContent()
                             .ShowScope();
    for (auto* card : Owner().GetAllInChildren<SingleCurrencyRegularPurchaseDisplay>(true))
        card->OnPurchaseClick.Add(this, [this](const auto& purchase) { PerformPurchase(purchase).Forget(); });
    for (auto* wait : Owner().GetAllInChildren<FreeRacePassesDisplay>(true)) {
        wait->Setup(gameServerClient.GameData().Wallet(), watchAdSupported);
        wait->OnSkipWithTimerClicked.Add(this, [this] { WatchAdToSkipRacePassTimer(_gameServerClient).Forget(); });
    }
}

Task<> CurrencyShopScreen::PreDisposeDestroyAsync() {
    // The base class finishes its part first; only then is the header content given back.
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    _headerShowRequest.Dispose();
}

Task<bool> CurrencyShopScreen::Confirm(const SingleCurrencyRegularPurchase& purchase) {
    // This is no coroutine: the texts are complete before the task is returned, so the purchase is
    // not read later.
    const auto body = FormatText(TextOf(_confirmBody), purchase.Currency->NamePlural,
                                 CurrencyWords::WithIcon(*purchase.Currency, purchase.TotalAmount()),
                                 CurrencyWords::WithIcon(*purchase.CostCurrency, purchase.CostAmount));
    return UiHelper::RequestConfirmation({.Title = TextOf(_confirmTitle),
                                          .Body = body,
                                          .Ok = TextOf(GameDatabase::First<CommonLocalization>().YesButton)},
                                         UiHelper::Safe::Cancel, DestroyToken());
}

// Who cannot pay is not asked: the offer that comes instead is a question, too.
Task<> CurrencyShopScreen::PerformPurchase(Ref<SingleCurrencyRegularPurchase> purchase) {
    // A second click while a purchase runs ends here and does nothing.
    if (std::exchange(_isPurchasing, true)) co_return;
    // Clears the flag on every way out, also on a refusal or when the player declines.
    const Scope done([this] { _isPurchasing = false; });
    const auto refusal = CurrencyExchange::WhyNot(*purchase, _gameServerClient->GameData());
    // A refusal for another reason than money ends the purchase. One that is only about money goes
    // on to the handler without a confirmation.
    if (Refusal::BesidesMoney(refusal)) co_return co_await UiHelper::ShowRefusal(*refusal, DestroyToken());
    if (!refusal && !co_await Confirm(*purchase)) co_return;
    co_await TransactionHandler::Create(*_gameServerClient)
        .SetCost(purchase->Cost())
        .SetProductAndOutcome(std::make_shared<CurrencyReward>(purchase->Reward()))
        .SetIsInDoubt(_gameServerClient->IsInDoubt(purchase))
        .OnExecute([client = _gameServerClient, purchase] { return client->PurchaseCurrency(purchase); })
        .OnSucceeded([this] { OnBought(); })
        .RunOrTell(DestroyToken());
}

// ---------------------------------------------------------------------------------------------------------------------
// It goes on to its end, also when the player leaves the store meanwhile

Task<> CurrencyShopScreen::WatchAdToSkipRacePassTimer(Ref<::GameServerClient> client) {
    const auto& gameData = client->GameData();
    // A copy taken before the ad starts; the reward is worked out against it.
    const CurrencyBundle before = gameData.Wallet().CurrencyBundle();
    const auto watching = client->WatchSkipRacePassTimerAd();
    {
        // The block ends the indicator as soon as the ad has ended, so it does not cover the
        // reward or an error message.
        const auto waiting =
            LoadingIndicator::Instance()->ShowScope({}, LoadingIndicatorFeature::FullScreenLoadingIndicator);
        co_await watching.Ended();
    }
    const auto resolution = co_await UiHelper::Attempt(watching);
    // An attempt without a result and a skipped ad both end quietly, with no reward screen.
    if (!resolution || *resolution == QvrAdWatchResolution::CompleteSkipped) co_return;
    if (*resolution != QvrAdWatchResolution::CompleteRewarded) co_return co_await UiHelper::ShowGenericError();

    const auto stage = std::make_shared<CurrencyRewardStageInput>();
    stage->WalletContents = {before, gameData.Wallet().CurrencyBundle()};
    // The difference is what gets presented: 3 passes before and 5 after make 2 earned. Currencies
    // that did not change come out as zero and are dropped next, so they do not appear.
    stage->EarnedCurrency = stage->WalletContents.After - before;
    stage->EarnedCurrency.ClearEmptyParts();
    stage->Reward = std::make_shared<CurrencyReward>(stage->EarnedCurrency);
    co_await RewardPresenterScreenBuilder::Create(gameData, {stage}).WithCarContext(gameData.ActiveCar()).Show();
}
