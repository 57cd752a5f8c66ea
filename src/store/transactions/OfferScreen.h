// The screen of an offer.
#pragma once
#include "store/transactions/OfferScreenBuilder.h"
#include "ui/AnimatedScreen.h"

// Presents one offer as an animated screen that lives until OnClose is raised. Callers use the
// static Show, which runs Setup on a fresh copy; from then on the buttons and the header bar drive
// it. Setup reads the members named in FIELDS_OF_DERIVED without assigning them, so the template
// has to bring them.
class OfferScreen final : public AnimatedScreen {
public:
    static Task<> Show(OfferScreenBuilder builder, CancelToken ct);

    // Raising it is a request to close: it ends the wait in Show, which then lets the screen go.
    Event<> OnClose;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(OfferScreen, AnimatedScreen, _title, _subtitle, _cancelButton, _currencyCostButton,
                      _itemDisplayTemplateSet, _itemTemplate, _genericTitle, _subtitleTransaction,
                      _subtitlePreTransactionApproval, _subtitlePreTransactionApprovalFollowThrough,
                      _subtitlePreTransactionApprovalFollowThroughNoBonus)

private:
    void Setup(const OfferScreenBuilder& builder);
    std::string SubtitleFor(const OfferScreenBuilder& builder) const;
    Task<> Purchase();

    Ref<Label> _title, _subtitle;
    Ref<QvrButton> _cancelButton;
    Ref<QvrCurrencyButton> _currencyCostButton;
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet;
    Ref<GenericItemContainer> _itemTemplate;
    Ref<LocalizedString> _genericTitle, _subtitleTransaction, _subtitlePreTransactionApproval,
        _subtitlePreTransactionApprovalFollowThrough, _subtitlePreTransactionApprovalFollowThroughNoBonus;

    OfferScreenBuilder::PurchaseHandler _onPurchase;
    // True from the press until the handler's task has ended, whether it succeeded or failed.
    bool _isPurchasing = false;
    Scope _headerShowRequest;
};
