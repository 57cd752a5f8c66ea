/*
 * Shows a list of items and rewards on a screen of its own and waits until it is left. The builder
 * gathers what to show, Show makes the screen, and Setup fills it while it is being made. The
 * continue button and the header's back handler both raise OnBackClick, which ends the wait. The
 * screen belongs to an async scope, so its life ends with that wait.
 */
#include "store/items/ShowItemListScreen.h"

#include "foundation/InstancingStage.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "ui/CommonTemplates.h"
#include "ui/lists/ScrolledRow.h"

REGISTER_TYPE(ShowItemListScreen);

ShowItemListScreenBuilder ShowItemListScreenBuilder::Create(const ::GameData& gameData) {
    ShowItemListScreenBuilder builder;
    // Only the address is kept, so the game data has to outlive the builder and its use in Setup.
    builder.GameData = &gameData;
    builder.CarContext = gameData.ActiveCar();
    return builder;
}

ShowItemListScreenBuilder& ShowItemListScreenBuilder::AboveCanvasOf(const SceneObject& target) {
    // Where no order is found above the target, the minimum stays as it was.
    if (const auto order = CanvasManager::OrderAbove(target)) MinimumCanvasSortingOrder = order;
    return *this;
}

Task<> ShowItemListScreenBuilder::Show(CancelToken ct) const { return ShowItemListScreen::Show(*this, std::move(ct)); }

// Takes the builder by value: the coroutine keeps its own copy, even if the caller's was a
// temporary.
Task<> ShowItemListScreen::Show(ShowItemListScreenBuilder builder, CancelToken ct) {
    co_await WithScopes([&](AsyncScopes& scopes) -> Task<> {
        auto& screen = scopes.Add(InstancingStage::InstantiateUi(
            CommonTemplates::Ui().ShowItemListScreen.Get(), [&](ShowItemListScreen& copy) { copy.Setup(builder); }));
        return screen.OnBackClick.Next(ct);
    });
}

void ShowItemListScreen::Setup(const ShowItemListScreenBuilder& builder) {
    _titleText->SetText(builder.TitleText.empty() ? TextOf(_fallbackTitle) : builder.TitleText);
    _additionalText->SetText(builder.AdditionalText);
    _additionalText->Owner().SetActive(!builder.AdditionalText.empty());
    // An unset minimum compares as lower than any number, so the canvas keeps its order. A minimum
    // of 30 lifts a canvas from 20 but leaves one at 40 alone.
    if (builder.MinimumCanvasSortingOrder > _canvasManager->GetSortingOrder())
        _canvasManager->SetCustomSortingOrder(*builder.MinimumCanvasSortingOrder);

    const GameDataItemDisplayQueryResolver resolver(*builder.GameData, builder.CarContext, builder.ItemDisplayFeatures);
    const ItemContainers cards(*_itemTemplate, *_itemDisplayTemplateSet, resolver);
    for (const auto& item : builder.Items) cards.Add(item);
    for (const auto& reward : builder.Rewards) cards.Add(*reward);
    ArrangeGrid(int(builder.Items.size() + builder.Rewards.size()));

    _continueButton->OnClick().Add(this, [this] { OnBackClick(); });
    _headerShowRequest = HeaderBarShowRequestBuilder::Create()
                             .AddBackHandler([this] { OnBackClick(); })
                             .HidingAnyDynamicContent()
                             .ShowScope();
    PlayIntro();
    // Runs on by itself after Setup; the token ends it if the screen is destroyed first.
    ScrolledRow::AlignOnceLaidOut(_scrollRect, {_titleText, _additionalText}, DestroyToken()).Forget();
}

void ShowItemListScreen::ArrangeGrid(int cards) {
    // With the default limit of 3, three cards still make one row and a fourth brings the second.
    const bool isInTwoRows = cards > _itemCountBeforeChangingGridLayout;
    // Two rows leave the block where the layout has it; only a single row is moved.
    if (!isInTwoRows) _block->SetShift({0, _shiftOfOneRow});
    _grid->SetStartAxis(isInTwoRows ? FlexibleGridLayoutGroup::Axis::Vertical
                                    : FlexibleGridLayoutGroup::Axis::Horizontal);
    _grid->SetConstraintCount(isInTwoRows ? 2 : 3);
    _grid->SetAlignment(isInTwoRows ? ChildAlignment::UpperRight : ChildAlignment::UpperCentre);
}

Task<> ShowItemListScreen::PreDisposeDestroyAsync() {
    // The base goes first, so the request for the header is held until its part is over.
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    _headerShowRequest.Dispose();
}
