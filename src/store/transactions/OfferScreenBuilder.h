// An offer: what the player gets, and a button with its price. The flow that made it learns from its purchase handler
// what the player chose; back, and a tap on a balance, decline.
#pragma once
#include "foundation/DestroyOnDispose.h"
#include "model/player/GameData.h"
#include "store/ItemDisplayTemplateSet.h"
#include "ui/GenericItemContainer.h"
#include "ui/QvrCurrencyButton.h"

enum class PurchaseContinuation { CloseOfferScreen, ReturnToOfferScreen };

class OfferScreenBuilder {
public:
    enum class CostTypes { Currency };
    enum class OfferTypes { Transaction, PreTransactionApproval, PreTransactionApprovalWithAutomaticFollowThrough };
    using PurchaseHandler = std::function<Task<PurchaseContinuation>()>;

    Ref<const ::GameData> GameData;
    std::optional<std::string> Title, Subtitle;  // otherwise by the kind of offer
    std::vector<Ref<EarnableDefinition>> Items;
    RewardList Rewards;  // shown after the items
    CostTypes CostType = CostTypes::Currency;
    OfferTypes OfferType = OfferTypes::Transaction;
    CurrencyBundle CurrencyCost, Paid;
    PurchaseHandler OnPurchaseHandler;

    static OfferScreenBuilder Create(const ::GameData& gameData);
    OfferScreenBuilder& SetCustomTitle(std::string title) { return Title = std::move(title), *this; }
    OfferScreenBuilder& SetCustomSubtitle(std::string subtitle) { return Subtitle = std::move(subtitle), *this; }
    OfferScreenBuilder& SetItems(std::vector<Ref<EarnableDefinition>> items) { return Items = std::move(items), *this; }
    OfferScreenBuilder& SetRewards(RewardList rewards) { return Rewards = std::move(rewards), *this; }
    OfferScreenBuilder& OnPurchase(PurchaseHandler handler) { return OnPurchaseHandler = std::move(handler), *this; }
    OfferScreenBuilder& WithCurrencyCost(const CurrencyBundle& cost);
    OfferScreenBuilder& AsTransaction() { return OfferType = OfferTypes::Transaction, *this; }
    OfferScreenBuilder& AsPreTransactionApproval(bool willFollowThroughAutomatically);
    // What the credits pay for, where that is spent at once.
    OfferScreenBuilder& Paying(const CurrencyBundle& paid) { return Paid = paid, *this; }
    Task<> Show(CancelToken ct = {}) const;

private:
    bool _costTypeSpecified = false;
};
