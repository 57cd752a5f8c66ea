// The one road on which the game spends its own money on something that the player has decided to buy.
//
//   TransactionHandler::Create(client).SetCost(car->Cost()).SetProductAndOutcome(reward)
//       .OnExecute([=] { return client->PurchaseCar(car, colour, ct); })
//       .OnSucceeded([=] { Celebrate(); }).Run(ct).Forget();
//
// What the wallet lacks is offered for credits first. The purchase runs on the server while the player sees what it
// brings. Where nothing can be offered, the player reads what is missing, and the store opens there.
#pragma once
#include <concepts>

#include "gamedata/contracts/Reward.h"
#include "store/PurchaseTurn.h"

class CurrencyOffer;
class EarnableDefinition;
class GameServerClient;

class TransactionResultBase {
public:
    virtual ~TransactionResultBase() = default;
    template<std::derived_from<TransactionResultBase> T>
    const T* As() const {
        return dynamic_cast<const T*>(this);
    }

protected:
    TransactionResultBase() = default;
};
class SuccessfulTransactionResult final : public TransactionResultBase {
public:
    explicit SuccessfulTransactionResult(RewardList rewards) : PresentedRewards(std::move(rewards)) {}
    const RewardList PresentedRewards;
};
class FailureTransactionResult final : public TransactionResultBase {
public:
    FailureTransactionResult(bool wasPresentedOffer, CurrencyBundle missing)
        : WasPresentedOffer(wasPresentedOffer), MissingCurrency(std::move(missing)) {}
    const bool WasPresentedOffer;  // and declined it
    const CurrencyBundle MissingCurrency;
};
using TransactionResult = std::shared_ptr<const TransactionResultBase>;

class TransactionHandler {
public:
    using Items = std::vector<Ref<EarnableDefinition>>;
    using Reward = std::shared_ptr<RewardBase>;

    static TransactionHandler Create(::GameServerClient& gameServerClient);
    TransactionHandler& SetCost(const CurrencyBundle& cost) { return Cost = cost, *this; }
    // What is bought, for the offer: items, or rewards that are also what the player gets.
    TransactionHandler& SetProduct(const Ref<EarnableDefinition>& definition) { return SetProduct(Items{definition}); }
    TransactionHandler& SetProduct(Items definitions) { return ItemProducts = std::move(definitions), *this; }
    TransactionHandler& SetOutcome(const Reward& reward) { return SetOutcome(RewardList{reward}); }
    TransactionHandler& SetOutcome(RewardList rewards) { return Outcome = std::move(rewards), *this; }
    TransactionHandler& SetProductAndOutcome(const Reward& reward) { return SetProductAndOutcome(RewardList{reward}); }
    TransactionHandler& SetProductAndOutcome(RewardList rewards) {
        RewardProducts = rewards;
        return SetOutcome(std::move(rewards));
    }
    TransactionHandler& SetStandsInView() { return StandsInView = true, *this; }  // the product, behind the screens
    // It may have been bought already: nothing is celebrated before the server has answered.
    TransactionHandler& SetIsInDoubt(bool isInDoubt) { return IsInDoubt = isInDoubt, *this; }
    TransactionHandler& SetLoadingScreenText(std::string text) { return LoadingScreenText = std::move(text), *this; }

    // Each takes functions that return a task or nothing, with the result or without an argument.
    template<class Callback>
    TransactionHandler& OnSucceeded(Callback callback) {
        return OnSucceededHandler = Handler<SuccessfulTransactionResult>(std::move(callback)), *this;
    }
    template<class Callback>
    TransactionHandler& OnFailed(Callback callback) {  // nothing is shown then but an offer
        return OnFailedHandler = Handler<FailureTransactionResult>(std::move(callback)), *this;
    }
    template<class Action>
    TransactionHandler& OnExecute(Action action) {  // buys it on the server
        return OnExecuteHandler = [action = std::move(action)]() mutable { return Called(action); }, *this;
    }

    // Once. The server's failures go on to the caller.
    Task<TransactionResult> Run(CancelToken ct = {}) { return Execute(std::move(*this), std::move(ct)); }
    // For buttons: the player is told of failures.
    Task<> RunOrTell(CancelToken ct = {});

private:
    explicit TransactionHandler(::GameServerClient& gameServerClient);
    template<class... Arguments>
    static Task<> Called(auto& function, const Arguments&... arguments) {
        if constexpr (std::is_void_v<std::invoke_result_t<decltype(function), const Arguments&...>>) {
            function(arguments...);
            return Finished();
        } else {
            return Awaited(function(arguments...));
        }
    }
    template<class T>
    static Task<> Awaited(Task<T> task) {
        co_await task;
    }
    template<class Result, class Callback>
    static std::function<Task<>(const Result&)> Handler(Callback callback) {
        return [callback = std::move(callback)](const Result& result) mutable {
            if constexpr (std::invocable<Callback&, const Result&>)
                return Called(callback, result);
            else
                return Called(callback);
        };
    }

    static Task<TransactionResult> Execute(TransactionHandler handler, CancelToken ct);
    Task<TransactionResult> Settle(const CurrencyBundle& wallet, PurchaseTurn& turn, CancelToken ct);
    Task<TransactionResult> SettleWithOffer(CurrencyOffer offer, CurrencyBundle shortfall, PurchaseTurn& turn,
                                            CancelToken ct);
    void AddBonus(const CurrencyBundle& bonus);
    Task<> Complete(const SuccessfulTransactionResult& result, const CurrencyBundle& wallet, PurchaseTurn& turn,
                    CancelToken ct);
    Task<> Fail(const FailureTransactionResult& result, CancelToken ct);

    Ref<::GameServerClient> GameServerClient;
    CurrencyBundle Cost;
    Items ItemProducts;
    RewardList RewardProducts, Outcome;
    bool StandsInView = false, IsInDoubt = false;
    std::optional<std::string> LoadingScreenText;
    std::function<Task<>(const SuccessfulTransactionResult&)> OnSucceededHandler;
    std::function<Task<>(const FailureTransactionResult&)> OnFailedHandler;
    std::function<Task<>()> OnExecuteHandler;
};
