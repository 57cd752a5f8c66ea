/*
 * Takes a purchase from the first check to the celebration. Execute takes the purchase turn and
 * lets Settle compare the wallet with the cost, which may sell the missing money through
 * OfferRoad; the result then goes to Complete or to Fail. Success from Settle means only that the
 * player can pay, because the purchase itself is sent in Complete. The turn is passed along by
 * reference and given back before the caller's success or failure handler runs, so that these may
 * start purchases of their own.
 */
#include "store/TransactionHandler.h"

#include "gamedata/GameDatabase.h"
#include "model/RewardUtility.h"
#include "shell/UiHelper.h"
#include "store/RewardGrant.h"
#include "store/transactions/OfferRoad.h"
#include "ui/LoadingIndicator.h"

TransactionHandler::TransactionHandler(::GameServerClient& gameServerClient) : GameServerClient(&gameServerClient) {}

TransactionHandler TransactionHandler::Create(::GameServerClient& gameServerClient) {
    return TransactionHandler(gameServerClient);
}

// The handler is taken by value, so the coroutine owns it during every wait, and a bonus added on
// the way changes only this copy.
Task<TransactionResult> TransactionHandler::Execute(TransactionHandler handler, CancelToken ct) {
    // Taken before the first wait, so a second press finds the turn gone and its run ends as
    // cancelled.
    auto turn = PurchaseTurn::Take();
    // A copy from before anything is bought or spent: the presentation later needs the old
    // balance.
    const CurrencyBundle wallet = handler.GameServerClient->GameData().Wallet().CurrencyBundle();
    const auto result = co_await handler.Settle(wallet, turn, ct);
    if (const auto* success = result->As<SuccessfulTransactionResult>()) {
        co_await handler.Complete(*success, wallet, turn, ct);
    } else {
        // After a declined offer the turn has already been given back in SettleWithOffer, so this
        // may be the second time.
        turn.GiveBack();
        co_await handler.Fail(*result->As<FailureTransactionResult>(), ct);
    }
    co_return result;
}

Task<> TransactionHandler::RunOrTell(CancelToken ct) { co_await UiHelper::TryOrTell(Run(std::move(ct))); }

// ---------------------------------------------------------------------------------------------------------------------
// Whether there is enough

static bool BringsCreditsOnly(const RewardList& rewards) {
    const auto& credits = GameDatabase::First<CurrencyTypes>().Credits;
    // The check for an empty list is needed because all_of is true for one. Each reward must be
    // money with some credits in it: 10 credits alone give true, 10 credits and a car part give
    // false.
    return !rewards.empty() && std::ranges::all_of(rewards, [&](const auto& reward) {
        const auto* money = dynamic_cast<const CurrencyReward*>(reward.get());
        return money && money->CurrencyBundle.AmountOf(credits) > 0;
    });
}

Task<TransactionResult> TransactionHandler::Settle(const CurrencyBundle& wallet, PurchaseTurn& turn, CancelToken ct) {
    // With 40 cash, a cost of 30 leaves no shortfall and goes straight to success, while a cost of
    // 100 leaves 60 and leads to an offer.
    const CurrencyBundle shortfall = wallet.CalculateShortfall(Cost);
    if (shortfall.IsEmptyOrZero()) co_return std::make_shared<SuccessfulTransactionResult>(Outcome);
    // Nobody pays credits to get some.
    const auto offer = BringsCreditsOnly(Outcome) ? std::nullopt : OfferRoad::Find(Cost, wallet);
    // The false says that no offer was shown, so Fail still has to tell the player what is
    // missing.
    if (!offer) co_return std::make_shared<FailureTransactionResult>(false, shortfall);
    co_return co_await SettleWithOffer(*offer, shortfall, turn, ct);
}

// The portions seldom are exactly what is needed: the player keeps the rest.
void TransactionHandler::AddBonus(const CurrencyBundle& bonus) {
    if (bonus.IsEmptyOrZero()) return;
    // Both lists need the bonus: RewardProducts is what the offer screen shows, Outcome what is
    // presented after the purchase.
    for (RewardList* rewards : {&RewardProducts, &Outcome}) {
        rewards->push_back(std::make_shared<CurrencyReward>(bonus));
        *rewards = RewardUtility::UngroupCurrencyBundleRewards(*rewards);
    }
}

Task<TransactionResult> TransactionHandler::SettleWithOffer(CurrencyOffer offer, CurrencyBundle shortfall,
                                                            PurchaseTurn& turn, CancelToken ct) {
    AddBonus(offer.GetRewardedCurrency() - Cost);
    const bool isAccepted = co_await OfferRoad::Ask(OfferScreenBuilder::Create(GameServerClient->GameData())
                                                        .AsTransaction()
                                                        .SetItems(ItemProducts)
                                                        .SetRewards(RewardProducts),
                                                    offer, ct);
    if (isAccepted) {
        // This pays for the missing money only; the purchase follows in Complete as a second call.
        // If this one throws, Complete is not reached and nothing more is sent.
        co_await OfferRoad::Buy(GameServerClient, offer, ct);
        co_return std::make_shared<SuccessfulTransactionResult>(Outcome);
    }
    turn.GiveBack();  // the player may buy passes from here
    co_await OfferRoad::ExplainRacePasses(GameServerClient, shortfall, ct);
    // The true keeps Fail from bringing up the shortage again after the player has just declined.
    co_return std::make_shared<FailureTransactionResult>(true, shortfall);
}

// ---------------------------------------------------------------------------------------------------------------------
// What comes of it

Task<> TransactionHandler::Complete(const SuccessfulTransactionResult& result, const CurrencyBundle& wallet,
                                    PurchaseTurn& turn, CancelToken ct) {
    const auto& gameData = GameServerClient->GameData();
    const Ref<Car> car = gameData.ActiveCar();
    // The rewards are not applied yet, so the stages start from the wallet as it was before the
    // purchase.
    const auto stages = RewardStageInput::GenerateStagesFromUnappliedRewards(result.PresentedRewards, wallet, car);
    auto presentation = RewardPresenterScreenBuilder::Create(gameData, stages).WithCarContext(car);
    if (StandsInView && stages.size() == 1) presentation.WithoutBlackout();  // nothing else would be seen well
    const auto indicator = RewardGrant::LoadingIndicatorWith(LoadingScreenText);
    if (IsInDoubt) {
        const Scope untilBought = indicator();
        // In doubt, the server must agree before anything is celebrated, and a refusal leaves by
        // exception here. The exchange empties the handler, so that the lambda below finds none
        // and the purchase is not sent twice. A handler must be set in this case, as calling an
        // empty function throws.
        co_await std::exchange(OnExecuteHandler, nullptr)();
    }
    // Otherwise the server call runs along with the presentation. If it fails, the exception skips
    // the success handler.
    co_await RewardGrant::Present(
        presentation, [this] { return OnExecuteHandler ? OnExecuteHandler() : Finished(); }, ct, indicator);
    // Comes before the success handler, which may take as long as it likes without holding up the
    // next purchase.
    turn.GiveBack();
    if (!OnSucceededHandler) co_return;
    const auto waiting =
        LoadingIndicator::Instance()->ShowScope(LoadingScreenText, LoadingIndicatorFeature::FullScreenLoadingIndicator);
    co_await OnSucceededHandler(result);
}

Task<> TransactionHandler::Fail(const FailureTransactionResult& result, CancelToken ct) {
    // A handler of the caller's replaces the built-in message altogether, also after a declined
    // offer. Without one, the player is told only if no offer was shown.
    if (OnFailedHandler) {
        const auto waiting =
            LoadingIndicator::Instance()->ShowScope({}, LoadingIndicatorFeature::FullScreenLoadingIndicator);
        co_await OnFailedHandler(result);
    } else if (!result.WasPresentedOffer) {
        co_await UiHelper::AffordCheck(GameServerClient, Cost, true, ct);
    }
}
