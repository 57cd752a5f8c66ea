// A strip of item cards of which the player chooses one: cars, body parts, wheels, packs.
//
//   list.OnItemSelected.Add(this, [this](auto& item) { Inspect(item); });
//   list.Setup(EarnableItemListConfig::Create().WithEarnableDefinitions(mods).WithQueryResolver(resolver)
//                  .WithInitialSelection(fitted));
#pragma once
#include "engine/controls/Focus.h"
#include "engine/controls/ScrollRect.h"
#include "store/ItemDisplayTemplateSet.h"
#include "ui/GraphicColorSet.h"
#include "ui/QvrControls.h"

struct EarnableItemListConfig {
    ItemDisplayQueryResolverRef QueryResolver = std::make_shared<FallbackQueryResolver>();
    std::vector<Ref<EarnableDefinition>> EarnableDefinitions;  // in the order shown
    Ref<EarnableDefinition> InitialSelection;                  // may be none

    static EarnableItemListConfig Create() { return {}; }
    template<std::derived_from<EarnableDefinition> T>
    EarnableItemListConfig& WithEarnableDefinition(const Ref<T>& earnableDefinition) {
        EarnableDefinitions.emplace_back(earnableDefinition);
        return *this;
    }
    template<std::derived_from<EarnableDefinition> T>
    EarnableItemListConfig& WithEarnableDefinitions(const std::vector<Ref<T>>& earnableDefinitions) {
        EarnableDefinitions.insert(EarnableDefinitions.end(), earnableDefinitions.begin(), earnableDefinitions.end());
        return *this;
    }
    EarnableItemListConfig& WithQueryResolver(ItemDisplayQueryResolverRef queryResolver) {
        return QueryResolver = std::move(queryResolver), *this;
    }
    EarnableItemListConfig& WithInitialSelection(const Ref<EarnableDefinition>& initialSelection) {
        return InitialSelection = initialSelection, *this;
    }
};

class EarnableItemListEntry final : public QvrSelectable {
public:
    void Setup(const Ref<::EarnableDefinition>& earnableDefinition, ItemDisplayQueryResolverRef queryResolver,
               bool initialSelectionState);
    void RefreshUi();
    const Ref<::EarnableDefinition>& EarnableDefinition() const { return _earnableDefinition; }
    FIELDS_OF_DERIVED(EarnableItemListEntry, QvrSelectable, _itemDisplayTemplateSet, _itemDisplayContainer,
                      _unlockedColorSet, _lockedColorSet)

private:
    void ColourFrame() const;
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet;
    Ref<RectTransform> _itemDisplayContainer;
    Ref<GraphicColorSet> _unlockedColorSet, _lockedColorSet;
    Ref<::EarnableDefinition> _earnableDefinition;
    Ref<ItemDisplayBase> _itemDisplay;
    ItemDisplayQueryResolverRef _queryResolver;
};

class EarnableItemList final : public FocusEntry {
public:
    Event<Ref<EarnableDefinition>> OnItemSelected;         // also when the selected one is tapped again
    void Setup(const EarnableItemListConfig& listConfig);  // once: it adds to what is there
    void RefreshUi();                                      // after a purchase, a fitting, a change of the build
    void ChooseNext(int steps);                            // to the right, as far as there are any
    Selectable* Chosen() const;                            // perhaps none

    Selectable& EntryNear(Selectable& nearest) const override;
    void Awake() override;
    FIELDS(EarnableItemList, _listEntryTemplate, _scrollRect, _shownWhileEmpty)

private:
    void OnEntryClicked(const Ref<EarnableDefinition>& clicked);
    Ref<EarnableItemListEntry> _listEntryTemplate;
    Ref<ScrollRect> _scrollRect;
    Ref<SceneObject> _shownWhileEmpty;  // says why
    std::vector<Ref<EarnableItemListEntry>> _entries;
};
