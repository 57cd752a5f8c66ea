/*
 * Offers the remaining regular items of a car as one purchase and carries it out. Show first gets
 * an approval through Offer, whose screen completes _answer from Buy or from going back, then has
 * the server unlock the items and shows the confirmation. The result is Cancelled when the player
 * leaves or the request fails.
 */
#include "store/UnlockAllItemsScreen.h"

#include "backend/GameServerClient.h"
#include "foundation/InstancingStage.h"
#include "foundation/TextFormat.h"
#include "model/UnlockAllItems.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "shell/UiHelper.h"
#include "store/screens/UnlockAllItemsConfirmationScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/LoadingIndicator.h"

REGISTER_TYPE(UnlockAllItemsScreen);

Task<UnlockAllItemsScreen::Result> UnlockAllItemsScreen::Show(Ref<GameServerClient> gameServerClient, Ref<Car> car,
                                                              CancelToken ct) {
    if (!car->AnyRegularItemsToUnlock()) co_return Result::Buy;  // the answer to an earlier try was lost
    auto approval = co_await Offer(gameServerClient, car, ct);
    if (!approval) co_return Result::Cancelled;
    // Read before the request, because the car may have nothing left to offer once its items are
    // unlocked.
    const auto items = car->GetUnlockAllRegularItemsOfferItems();
    const auto unlocking = gameServerClient->UnlockAllRegularItems(car);  // what the server has begun it ends
    {
        const auto waiting =
            LoadingIndicator::Instance()->ShowScope({}, LoadingIndicatorFeature::FullScreenLoadingIndicator);
        // Waits just for the end of the request; Attempt below deals with its outcome after the
        // loading indicator's scope has closed.
        co_await unlocking.Ended();
    }
    // The approval is held until the server call has ended and is dropped before the outcome is
    // looked at.
    approval.reset();
    if (!co_await UiHelper::Attempt(unlocking)) co_return Result::Cancelled;
    co_await UnlockAllItemsConfirmationScreen::Show(items, ct);
    co_return Result::Buy;
}

Task<PreApprovalResult> UnlockAllItemsScreen::Offer(Ref<GameServerClient> gameServerClient, Ref<Car> car,
                                                    CancelToken ct) {
    co_return co_await WithScopes([=](AsyncScopes& scopes) -> Task<PreApprovalResult> {
        auto& screen = scopes.Add(
            InstancingStage::InstantiateUi(CommonTemplates::Ui().UnlockAllItemsScreen.Get(),
                                           [&](UnlockAllItemsScreen& copy) { copy.Setup(gameServerClient, *car); }));
        return Attach(screen._answer.Get(), ct);
    });
}

void UnlockAllItemsScreen::Setup(const Ref<GameServerClient>& gameServerClient, const Car& car) {
    PlayIntro();
    const auto items = car.GetUnlockAllRegularItemsOfferItems();
    const auto cost = UnlockAllItems::CostFor(car);
    _formattedRewardsList->SetText(FormatText(TextOf(_formattedRewardsListLocale), int(items.size())));
    _buyButton->CurrencyDisplay->SetCurrencyBundle(cost);
    _buyButton->Button->OnClick().Add(this, [=, this] { Buy(gameServerClient, cost).Forget(); });
    // Back answers with null, which Show turns into Cancelled. With TrySet the first answer
    // stands, should an approval arrive as well.
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .WithStoreButton()
                             .AddBackHandler([this] { _answer.TrySet(nullptr); })
                             .HidingAnyDynamicContent()
                             .ShowScope();
    for (const auto& row : _itemRows) row->Setup(items, std::make_shared<FallbackQueryResolver>());
}

Task<> UnlockAllItemsScreen::Buy(Ref<GameServerClient> gameServerClient, CurrencyBundle cost) {
    const auto approval = co_await UiHelper::Attempt(TransactionPreApprovalHandler::Create(*gameServerClient, cost)
                                                         .SetWillFollowThroughAutomatically()
                                                         .RunOrTell(DestroyToken()));
    // Without an approval that may proceed, _answer stays open and so does the screen, and the
    // player can press the button again.
    if (approval && (*approval)->MayProceed()) _answer.TrySet(*approval);
}

Task<> UnlockAllItemsScreen::PreDisposeDestroyAsync() {
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    // The header request outlasts the base class's closing work, which is awaited first.
    _headerShowRequest.Dispose();
}
