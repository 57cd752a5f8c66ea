// Before something whose price the server takes as part of it (a contract's start, a race entry, a checkout): can the
// player pay? If not, what is missing is offered for credits. Nothing is spent on the thing itself.
//
//   const auto approval = co_await TransactionPreApprovalHandler::Create(client, cost)
//                             .SetWillFollowThroughAutomatically().Run(ct);
//   if (approval->MayProceed()) co_await client.StartRegularContract(car, item, ct);
//
// A result with which the player may go on keeps the turn to buy (PurchaseTurn): hold it until the server has answered,
// and no longer.
#pragma once
#include "gamedata/currency/Currency.h"
#include "store/PurchaseTurn.h"

class CurrencyOffer;
class GameServerClient;

class PreApprovalResultBase {
public:
    virtual ~PreApprovalResultBase() = default;
    template<std::derived_from<PreApprovalResultBase> T>
    const T* As() const {
        return dynamic_cast<const T*>(this);
    }
    bool MayProceed() const;  // whether the result is a ClearedToProceedResult

protected:
    explicit PreApprovalResultBase(PurchaseTurn turn = {}) : _turn(std::move(turn)) {}

private:
    PurchaseTurn _turn;
};
class ClearedToProceedResult final : public PreApprovalResultBase {
public:
    explicit ClearedToProceedResult(PurchaseTurn turn) : PreApprovalResultBase(std::move(turn)) {}
};
class InsufficientCurrencyResult final : public PreApprovalResultBase {
public:
    InsufficientCurrencyResult(bool wasPresentedOffer, CurrencyBundle shortfall)
        : WasPresentedOffer(wasPresentedOffer), Shortfall(std::move(shortfall)) {}
    const bool WasPresentedOffer;  // and declined it
    const CurrencyBundle Shortfall;
};
// The player bought what was missing, and has yet to confirm the thing itself.
class CurrencyToppedUpResult final : public PreApprovalResultBase {
public:
    CurrencyToppedUpResult(PurchaseTurn turn, CurrencyBundle toppedUp)
        : PreApprovalResultBase(std::move(turn)), ToppedUpCurrency(std::move(toppedUp)) {}
    const CurrencyBundle ToppedUpCurrency;
};
using PreApprovalResult = std::shared_ptr<const PreApprovalResultBase>;
inline bool PreApprovalResultBase::MayProceed() const { return As<ClearedToProceedResult>() != nullptr; }

class TransactionPreApprovalHandler {
public:
    static TransactionPreApprovalHandler Create(::GameServerClient& gameServerClient,
                                                const CurrencyBundle& requiredCurrency);
    // The thing follows at once, without another question: an accepted offer is then a clearance.
    TransactionPreApprovalHandler& SetWillFollowThroughAutomatically() {
        return WillFollowThroughAutomatically = true, *this;
    }
    // Where nothing can be offered it ends without a word, unless race passes are missing.
    Task<PreApprovalResult> Run(CancelToken ct = {}) { return Execute(std::move(*this), std::move(ct)); }
    // For buttons: the player always reads what is missing. The store opens there, and it ends once they have left it.
    Task<PreApprovalResult> RunOrTell(CancelToken ct = {}) { return ExecuteOrTell(std::move(*this), std::move(ct)); }

private:
    static Task<PreApprovalResult> ExecuteOrTell(TransactionPreApprovalHandler handler, CancelToken ct);
    static Task<PreApprovalResult> Execute(TransactionPreApprovalHandler handler, CancelToken ct);
    CurrencyBundle Gain(const CurrencyOffer& offer) const;  // of the player's wallet
    Task<bool> TopUp(CurrencyOffer offer, CurrencyBundle wallet, CancelToken ct);
    TransactionPreApprovalHandler(::GameServerClient& gameServerClient, const CurrencyBundle& requiredCurrency);
    Ref<::GameServerClient> GameServerClient;
    CurrencyBundle RequiredCurrency;
    bool WillFollowThroughAutomatically = false;
};
