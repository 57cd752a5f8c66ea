/*
 * Checks that the player can pay a price before a purchase goes on, and offers more currency when
 * the wallet falls short. Execute takes a purchase turn and compares wallet and price; TopUp asks,
 * buys and presents the rewards that Gain works out. The turn travels on inside a cleared or
 * topped-up result, but is given back before an insufficient one. ExecuteOrTell adds a message for
 * a shortfall that nothing on the way has explained.
 */
#include "store/TransactionPreApprovalHandler.h"

#include "gamedata/GameDatabase.h"
#include "shell/HeaderBar.h"
#include "shell/UiHelper.h"
#include "store/RewardPresenterScreenBuilder.h"
#include "store/transactions/OfferRoad.h"

TransactionPreApprovalHandler::TransactionPreApprovalHandler(::GameServerClient& gameServerClient,
                                                             const CurrencyBundle& requiredCurrency)
    : GameServerClient(&gameServerClient), RequiredCurrency(requiredCurrency) {}

TransactionPreApprovalHandler TransactionPreApprovalHandler::Create(::GameServerClient& gameServerClient,
                                                                    const CurrencyBundle& requiredCurrency) {
    return {gameServerClient, requiredCurrency};
}

// The handler comes by value, so the coroutine keeps its own copy across its waits, and TopUp can
// work on that copy while Execute waits for it.
Task<PreApprovalResult> TransactionPreApprovalHandler::Execute(TransactionPreApprovalHandler handler, CancelToken ct) {
    auto turn = PurchaseTurn::Take();
    const CurrencyBundle wallet = handler.GameServerClient->GameData().Wallet().CurrencyBundle();
    const CurrencyBundle shortfall = wallet.CalculateShortfall(handler.RequiredCurrency);
    if (shortfall.IsEmptyOrZero()) co_return std::make_shared<ClearedToProceedResult>(std::move(turn));

    const auto offer = OfferRoad::Find(handler.RequiredCurrency, wallet);
    // Without an offer TopUp is not called; with a declined one it yields false. Both go on to the
    // insufficient result, which tells them apart by offer.has_value().
    if (offer && co_await handler.TopUp(*offer, wallet, ct)) {
        if (handler.WillFollowThroughAutomatically) co_return std::make_shared<ClearedToProceedResult>(std::move(turn));
        co_return std::make_shared<CurrencyToppedUpResult>(std::move(turn), handler.Gain(*offer));
    }
    turn.GiveBack();  // the player may buy passes from here
    co_await OfferRoad::ExplainRacePasses(handler.GameServerClient, shortfall, ct);
    co_return std::make_shared<InsufficientCurrencyResult>(offer.has_value(), shortfall);
}

Task<PreApprovalResult> TransactionPreApprovalHandler::ExecuteOrTell(TransactionPreApprovalHandler handler,
                                                                     CancelToken ct) {
    const auto client = handler.GameServerClient;
    const auto cost = handler.RequiredCurrency;
    const auto result = co_await handler.Run(ct);
    const auto* poor = result->As<InsufficientCurrencyResult>();
    if (!poor) co_return result;
    // An offer already shown, or a lack of race passes, counts as explained, so AffordCheck does
    // not tell the player a second time.
    const bool isExplained =
        poor->WasPresentedOffer || poor->Shortfall.AmountOf(GameDatabase::First<CurrencyTypes>().RacePasses) > 0;
    if (!isExplained) co_await UiHelper::AffordCheck(client, cost, true, ct);
    if (const auto* bar = HeaderBar::Instance()) co_await bar->WaitUntilStoreIsClosed(ct);
    co_return result;
}

// What follows at once is spent before the player could look at it.
CurrencyBundle TransactionPreApprovalHandler::Gain(const CurrencyOffer& offer) const {
    // With a price of 300 and an offer of 500, an automatic purchase leaves 200 to show; otherwise
    // the full 500 is shown.
    return WillFollowThroughAutomatically ? offer.GetRewardedCurrency() - RequiredCurrency
                                          : offer.GetRewardedCurrency();
}

Task<bool> TransactionPreApprovalHandler::TopUp(CurrencyOffer offer, CurrencyBundle wallet, CancelToken ct) {
    const auto& gameData = GameServerClient->GameData();
    RewardList rewards;
    // An offer that equals the price leaves 0 when the purchase follows automatically, and such a
    // part makes no reward.
    for (const auto& part : Gain(offer))
        if (part.Amount != 0) rewards.push_back(std::make_shared<CurrencyReward>(part.AsBundle()));
    const bool isAccepted = co_await OfferRoad::Ask(OfferScreenBuilder::Create(gameData)
                                                        .AsPreTransactionApproval(WillFollowThroughAutomatically)
                                                        .Paying(RequiredCurrency)
                                                        .SetRewards(rewards),
                                                    offer, ct);
    if (!isAccepted) co_return false;
    const Ref<Car> car = gameData.ActiveCar();
    // Worked out before buying, from the wallet as Execute read it, because the rewards must still
    // be unapplied here.
    const auto stages = RewardStageInput::GenerateStagesFromUnappliedRewards(rewards, wallet, car);
    co_await OfferRoad::Buy(GameServerClient, offer, ct);
    if (!stages.empty()) co_await RewardPresenterScreenBuilder::Create(gameData, stages).WithCarContext(car).Show(ct);
    co_return true;
}
