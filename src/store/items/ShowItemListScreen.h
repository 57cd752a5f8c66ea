// The screen of a list of cards. A few stand in one row, more of them in two, which scroll sideways where they have to.
#pragma once
#include "engine/controls/ScrollRect.h"
#include "engine/ui/Label.h"
#include "store/ItemDisplayTemplateSet.h"
#include "store/ShowItemListScreenBuilder.h"
#include "ui/AnimatedScreen.h"
#include "ui/CanvasManager.h"
#include "ui/GenericItemContainer.h"
#include "ui/QvrButton.h"
#include "ui/lists/FlexibleGridLayoutGroup.h"

class ShowItemListScreen final : public AnimatedScreen {
public:
    static Task<> Show(ShowItemListScreenBuilder builder, CancelToken ct);

    Event<> OnBackClick;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(ShowItemListScreen, AnimatedScreen, _canvasManager, _titleText, _additionalText,
                      _itemDisplayTemplateSet, _itemTemplate, _scrollRect, _grid, _itemCountBeforeChangingGridLayout,
                      _fallbackTitle, _block, _shiftOfOneRow, _continueButton)

private:
    void Setup(const ShowItemListScreenBuilder& builder);
    void ArrangeGrid(int cards);

    Ref<CanvasManager> _canvasManager;
    Ref<Label> _titleText, _additionalText;
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet;
    Ref<GenericItemContainer> _itemTemplate;
    Ref<ScrollRect> _scrollRect;
    Ref<FlexibleGridLayoutGroup> _grid;
    std::int32_t _itemCountBeforeChangingGridLayout = 3;
    Ref<LocalizedString> _fallbackTitle;
    Ref<RectTransform> _block;  // texts and cards: one row of them stands in the middle, too
    float _shiftOfOneRow = 0;
    Ref<QvrButtonBase> _continueButton;  // goes back, too: the list may have come unasked
    Scope _headerShowRequest;
};
