/*
 * Fills a strip with one card per item and keeps the choice among them. Setup copies the template
 * for each definition; a tap or a step by ChooseNext ends in OnEntryClicked, which sets the
 * selection of all entries and then tells the listeners. The choice is stored only in the entries'
 * own Selected() state, so whoever needs it searches _entries.
 */
#include "store/EarnableItemList.h"

#include "foundation/InstancingStage.h"
#include "foundation/TransformUtilities.h"
#include "foundation/ui/UiUtilities.h"

REGISTER_TYPE(EarnableItemListEntry);
REGISTER_TYPE(EarnableItemList);

void EarnableItemListEntry::Setup(const Ref<::EarnableDefinition>& earnableDefinition,
                                  ItemDisplayQueryResolverRef queryResolver, bool initialSelectionState) {
    _earnableDefinition = earnableDefinition;
    // The parameter is empty after the move, so everything below has to use the member. The entry
    // keeps its share of the resolver because RefreshUi asks it again later.
    _queryResolver = std::move(queryResolver);
    _itemDisplay = &_itemDisplayTemplateSet->InstantiateEarnableItemDisplay(_earnableDefinition, *_queryResolver,
                                                                            *_itemDisplayContainer);
    TransformUtilities::StretchFillParent(_itemDisplay->Owner());
    ColourFrame();
    SetSelectionState(initialSelectionState, true);
}

void EarnableItemListEntry::RefreshUi() {
    ColourFrame();
    ItemDisplayTemplateSet::RefreshUi(*_itemDisplay, _earnableDefinition, *_queryResolver);
}

void EarnableItemListEntry::ColourFrame() const {
    (_queryResolver->ShowAsLocked(_earnableDefinition) ? _lockedColorSet : _unlockedColorSet)->Apply();
}

void EarnableItemList::Awake() { _listEntryTemplate->Owner().SetActive(false); }

void EarnableItemList::Setup(const EarnableItemListConfig& listConfig) {
    for (const auto& definition : listConfig.EarnableDefinitions) {
        InstancingStage::InstantiateUiTemplate(*_listEntryTemplate, [&](EarnableItemListEntry& entry) {
            entry.Setup(definition, listConfig.QueryResolver, definition == listConfig.InitialSelection);
            // The loop variable refers into listConfig, but the capture copies the Ref itself, so
            // a click still works after the config is gone.
            entry.OnClick.Add(this, [this, definition] { OnEntryClicked(definition); });
            _entries.emplace_back(&entry);
        });
    }
    if (_shownWhileEmpty) _shownWhileEmpty->SetActive(_entries.empty());
    const auto selected = std::ranges::find_if(_entries, [](const auto& entry) { return entry->Selected(); });
    if (listConfig.InitialSelection && selected != _entries.end())
        UiUtilities::CentreOn(*_scrollRect, **selected, CentrePoint::Centre, true);
}

// Every entry has its new state before OnItemSelected fires, so a listener that calls Chosen()
// already finds the new one.
void EarnableItemList::OnEntryClicked(const Ref<EarnableDefinition>& clicked) {
    for (const auto& entry : _entries) {
        const bool isSelected = entry->EarnableDefinition() == clicked;
        entry->SetSelectionState(isSelected, false);
        if (isSelected) UiUtilities::CentreOn(*_scrollRect, *entry, CentrePoint::Centre, false);
    }
    OnItemSelected(clicked);
}

void EarnableItemList::ChooseNext(int steps) {
    const auto selected = std::ranges::find_if(_entries, [](const auto& entry) { return entry->Selected(); });
    // With nothing selected, any step leads to the first entry. Otherwise the target is checked,
    // not clamped: of 4 entries with index 2 selected, 1 step leads to 3, while 2 steps give 4 and
    // change nothing.
    const auto next = selected == _entries.end() ? 0 : selected - _entries.begin() + steps;
    if (next >= 0 && next < std::ssize(_entries)) OnEntryClicked(_entries[std::size_t(next)]->EarnableDefinition());
}

Selectable* EarnableItemList::Chosen() const {
    const auto selected = std::ranges::find_if(_entries, [](const auto& entry) { return entry->Selected(); });
    return selected == _entries.end() ? nullptr : (*selected)->Owner().GetInChildren<Selectable>();
}

Selectable& EarnableItemList::EntryNear(Selectable& nearest) const {
    auto* chosen = Chosen();
    return chosen ? *chosen : nearest;
}

void EarnableItemList::RefreshUi() {
    for (const auto& entry : _entries) entry->RefreshUi();
}
