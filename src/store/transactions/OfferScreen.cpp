/*
 * Turns an OfferScreenBuilder into a screen and waits until it closes. Show instantiates the
 * template and lets Setup fill it from the builder. Cancel, back, a tap on a balance and a
 * completed purchase then all end in OnClose, for which Show waits. The screen does not report how
 * it ended; only the purchase handler, run by Purchase, tells the flow that the player accepted.
 */
#include "store/transactions/OfferScreen.h"

#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "foundation/TextFormat.h"
#include "shell/HeaderBar.h"
#include "store/CurrencyWords.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(OfferScreen);

// The address is stored and not a copy, so the game data must still be there when Show uses the
// builder.
OfferScreenBuilder OfferScreenBuilder::Create(const ::GameData& gameData) {
    OfferScreenBuilder builder;
    builder.GameData = &gameData;
    return builder;
}

OfferScreenBuilder& OfferScreenBuilder::WithCurrencyCost(const CurrencyBundle& cost) {
    // The exchange sets the flag and returns its old value, so the first call passes silently. A
    // second one is reported, yet its cost still replaces the first.
    if (std::exchange(_costTypeSpecified, true))
        D::Error("You've already specified a cost for this Offer Screen. You can only specify one cost type.");
    CostType = CostTypes::Currency;
    CurrencyCost = cost;
    return *this;
}

OfferScreenBuilder& OfferScreenBuilder::AsPreTransactionApproval(bool willFollowThroughAutomatically) {
    OfferType = willFollowThroughAutomatically ? OfferTypes::PreTransactionApprovalWithAutomaticFollowThrough
                                               : OfferTypes::PreTransactionApproval;
    return *this;
}

Task<> OfferScreenBuilder::Show(CancelToken ct) const { return OfferScreen::Show(*this, std::move(ct)); }

Task<> OfferScreen::Show(OfferScreenBuilder builder, CancelToken ct) {
    // The inner lambda is no coroutine: it returns the task of the next OnClose, and the screen
    // stays in scopes until that task ends. The builder is taken by value, so it lasts through the
    // wait.
    co_await WithScopes([&](AsyncScopes& scopes) -> Task<> {
        auto& screen = scopes.Add(InstancingStage::InstantiateUi(CommonTemplates::Ui().OfferScreen.Get(),
                                                                 [&](OfferScreen& copy) { copy.Setup(builder); }));
        return screen.OnClose.Next(ct);
    });
}

void OfferScreen::Setup(const OfferScreenBuilder& builder) {
    _onPurchase = builder.OnPurchaseHandler;
    PlayIntro();
    _cancelButton->OnClick().Add(this, [this] { OnClose(); });
    _currencyCostButton->Owner().SetActive(builder.CostType == OfferScreenBuilder::CostTypes::Currency);
    _currencyCostButton->CurrencyDisplay->SetCurrencyBundle(builder.CurrencyCost);
    _currencyCostButton->Button->OnClick().Add(this, [this] { Purchase().Forget(); });
    _title->SetText(builder.Title.value_or(TextOf(_genericTitle)));
    _subtitle->SetText(builder.Subtitle ? *builder.Subtitle : SubtitleFor(builder));

    const GameDataItemDisplayQueryResolver resolver(*builder.GameData, builder.GameData->ActiveCar(),
                                                    ItemDisplayFeatures::None);
    const ItemContainers cards(*_itemTemplate, *_itemDisplayTemplateSet, resolver);
    for (const auto& item : builder.Items) cards.Add(item);
    for (const auto& reward : builder.Rewards) cards.Add(*reward);
    // Kept in a member, since the header bar should follow this request for as long as the screen
    // is there.
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .AddBackHandler([this] { OnClose(); })
                             .WithWalletClickHandler([this](const auto& currency) {
                                 // Closing comes first and counts as declining. It may let the
                                 // waiting flow run on, so nothing of this screen is used after
                                 // it.
                                 OnClose();
                                 HeaderBar::Instance()->OpenStore(currency);
                             })
                             .HidingAnyDynamicContent()
                             .ShowScope();
}

// Of these texts only the follow-through ones take an argument, the currencies in Paid; which of
// the two is used depends on whether there are rewards to show. The throw is reached only by a
// value outside the enum.
std::string OfferScreen::SubtitleFor(const OfferScreenBuilder& builder) const {
    switch (builder.OfferType) {
        case OfferScreenBuilder::OfferTypes::Transaction:
            return TextOf(_subtitleTransaction);
        case OfferScreenBuilder::OfferTypes::PreTransactionApproval:
            return TextOf(_subtitlePreTransactionApproval);
        case OfferScreenBuilder::OfferTypes::PreTransactionApprovalWithAutomaticFollowThrough:
            return FormatText(TextOf(builder.Rewards.empty() ? _subtitlePreTransactionApprovalFollowThroughNoBonus
                                                             : _subtitlePreTransactionApprovalFollowThrough),
                              CurrencyWords::Of(builder.Paid));
    }
    throw std::out_of_range("OfferType");
}

Task<> OfferScreen::Purchase() {
    // Without a handler the button does nothing. The flag is tested and set in one step, so a
    // second press during a purchase returns here and the handler runs once.
    if (!_onPurchase || std::exchange(_isPurchasing, true)) co_return;
    const auto purchase = _onPurchase();
    // Waits without throwing, so that the lines below also run after a failure.
    co_await purchase.Ended();
    // The screen may have been destroyed during the wait, and then its members must not be
    // touched.
    if (!IsAlive()) co_return;
    _isPurchasing = false;
    // The task has ended, so this only fetches its answer or throws its failure. The flag is
    // already cleared by then, which lets the player press again after a failure or a
    // ReturnToOfferScreen.
    if (co_await purchase == PurchaseContinuation::CloseOfferScreen) OnClose();
}

Task<> OfferScreen::PreDisposeDestroyAsync() {
    // The header request outlasts the base class's closing, so the header bar does not change
    // while the screen is still leaving.
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    _headerShowRequest.Dispose();
}
