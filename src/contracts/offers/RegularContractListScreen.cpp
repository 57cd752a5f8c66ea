/*
 * Shows the contracts for a car's unearned parts in one scrolling row and creates displays only
 * for the places near the viewport. ListContracts fills the full list and the level of each item,
 * the filters narrow it to _filteredItems, and a place in that list fixes where a display stands.
 * Each frame the window of visible places is worked out again, and RefreshVisibilities swaps
 * displays with a pool when it has moved. A change of filter respawns them all, since the same
 * place may then hold another item.
 */
#include "contracts/offers/RegularContractListScreen.h"

#include "foundation/ComparisonUtility.h"
#include "foundation/InstancingStage.h"
#include "foundation/ListUtility.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "gamedata/items/CarItems.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(RegularContractListScreen);

RegularContractListScreen& RegularContractListScreen::Instantiate(const GameData& gameData, const Ref<Car>& carContext,
                                                                  bool tutorialMode) {
    return InstancingStage::InstantiateUi(
        CommonTemplates::Ui().RegularContractListScreen.Get(),
        [&](RegularContractListScreen& copy) { copy.Setup(gameData, carContext, tutorialMode); });
}

void RegularContractListScreen::Setup(const GameData& gameData, const Ref<Car>& carContext, bool tutorialMode) {
    // The templates are hidden, and their copies are switched on one by one as they are needed.
    _regularContractBlueprintDisplay->Owner().SetActive(false);
    _levelHeaderTemplate->Owner().SetActive(false);
    _gameData = &gameData;
    _carContext = carContext;
    Enter(tutorialMode);
    _filterRoot->SetActive(!tutorialMode);
    // The list must exist before the filters, which are set up from its items and their levels.
    // The displays come last because they need the list, the content's width and the scroll
    // position.
    ListContracts();
    FollowFilters();
    _filteredItems = _regularContracts;
    ItemListChanged();
    ShowWhatIsInView();
    if (tutorialMode) Welcome();
}

void RegularContractListScreen::ListContracts() {
    const int levels = int(_carContext->LevelInfo().LevelProgressionPathDefinition->Levels().size());
    for (int level = 0; level < levels; ++level) {
        auto entries = CarItems::GetContractItemsAtSpecificLevelIndex(*_carContext->CarDefinition, level);
        // What the car has earned is dropped here, so neither the filters nor the headings know of
        // it.
        std::erase_if(entries, [&](const auto& entry) { return _carContext->HasEarned(entry.Item); });
        // Sorts within one level only. As the levels are appended in turn, the whole row runs by
        // level, then priority, then difficulty.
        entries = ListUtility::OrderBy(std::move(entries), [](const auto& entry) {
            return std::pair(CarItems::GetItemSortingPriority(entry.Item.Get()),
                             entry.ContractBlueprint.Features.Difficulty);
        });
        for (const auto& entry : entries) {
            _regularContracts.push_back(entry.Item);
            _itemToContractLevel[entry.Item] = level;
        }
    }
}

void RegularContractListScreen::FollowFilters() {
    _itemTypeFilter->Setup(_regularContracts);
    _difficultyFilter->Setup(*_carContext->CarDefinition, _regularContracts);
    _accessibleFilter->Setup(_itemToContractLevel, _carContext->LevelInfo().LevelIndex());
    for (ContractFilter* filter :
         {static_cast<ContractFilter*>(_itemTypeFilter.Get()), static_cast<ContractFilter*>(_difficultyFilter.Get()),
          static_cast<ContractFilter*>(_accessibleFilter.Get())})
        filter->FiltersModified.Add(this, [this] { FiltersModified(); });
}

void RegularContractListScreen::FiltersModified() {
    // Each filter takes what the one before let through, starting from the full list, so loosening
    // a filter brings items back.
    _filteredItems =
        _accessibleFilter->FilterItems(_difficultyFilter->FilterItems(_itemTypeFilter->FilterItems(_regularContracts)));
    ItemListChanged();
    _visible = GetVisibleItemRange();
    // Forced, because the window may be the same as before while its places now stand for other
    // items.
    RefreshVisibilities(true);
    UiAnimationUtility::QueueIntroAnimation(Owner(), *_filterChangeAnim);
}

void RegularContractListScreen::ItemListChanged() {
    // The two messages exclude each other: one is for filters that leave nothing, the other for a
    // car with nothing left to earn.
    _noContractsFoundRoot->SetActive(_filteredItems.empty() && !_regularContracts.empty());
    _noContractsRemainingRoot->SetActive(_regularContracts.empty());
    ResetScroll(Pitch() * float(_filteredItems.size()));
    ArrangeHeaders();
}

// A list of the same length keeps its place.
void RegularContractListScreen::ResetScroll(float contentWidth) {
    auto& content = *_regularContractsContentRect;
    if (ComparisonUtility::IsApproximately(content.SizeDelta().x, contentWidth)) return;
    content.SetSizeDelta({contentWidth, content.SizeDelta().y});
    content.SetAnchoredPosition({0, 0});
    _scrollRect->SetHorizontalNormalisedPosition(0);
    _scrollRect->SetVelocity({0, 0});
}

// A heading for each level from the first to the last, also for those between that have nothing to show.
void RegularContractListScreen::ArrangeHeaders() {
    for (const auto& header : _levelHeaders) header->Owner().SetActive(false);
    if (_filteredItems.empty()) return;
    std::map<int, std::pair<int, int>> places;  // of each level: those of its first and last contract
    for (int i = 0; i < int(_filteredItems.size()); ++i) {
        const int level = _itemToContractLevel.at(_filteredItems[std::size_t(i)]);
        // The first contract of a level makes the entry and later ones move only its end. Levels
        // 0, 0, 2 give 0 the places 0 to 1, and 2 the place 2 twice.
        places.try_emplace(level, i, i).first->second.second = i;
    }
    std::size_t used = 0;
    for (int level = places.begin()->first; level <= places.rbegin()->first; ++level, ++used) {
        // Headings are reused from the front and created only when the row spans more levels than
        // ever before.
        if (used == _levelHeaders.size())
            _levelHeaders.emplace_back(&InstancingStage::InstantiateUiTemplate(*_levelHeaderTemplate));
        const auto place = places.find(level);
        const auto [first, last] = place == places.end() ? std::pair(-1, -1) : place->second;
        _levelHeaders[used]->Owner().SetActive(true);
        _levelHeaders[used]->Setup(level, level > _carContext->LevelInfo().LevelIndex(), Pitch() * float(first),
                                   Pitch() * float(last));
    }
}

// ---------------------------------------------------------------------------------------------------------------------
// What is in view, and a contract more on each side

RegularContractListScreen::Window RegularContractListScreen::GetVisibleItemRange() const {
    // The content moves left as the player scrolls, so x falls below zero. With displays 300 wide,
    // a spacing of 20, a view of 1000 and x at -640, the window runs from floor(340 / 320) = 1 to
    // ceil(1940 / 320) = 7, the end left out. Places 2 to 5 are in view, 1 and 6 are the spare
    // ones. Clamping to the list's size makes the window of an empty list 0 to 0.
    const float x = _regularContractsContentRect->AnchoredPosition().x, view = _viewportRect->Size().x;
    const auto place = [this](float number) { return std::clamp(int(number), 0, int(_filteredItems.size())); };
    return {place(std::floor((-x - DisplayWidth) / Pitch())), place(std::ceil((view - x + DisplayWidth) / Pitch()))};
}

void RegularContractListScreen::ShowWhatIsInView() {
    const Window window = GetVisibleItemRange();
    // Stores the new window and compares the old one with it, so a frame in which no place comes
    // or goes costs no more than the sum.
    if (std::exchange(_visible, window) != window) RefreshVisibilities(false);
}

void RegularContractListScreen::RefreshVisibilities(bool forceRespawn) {
    // Displays that leave go to the pool before any are taken, so the same pass can use them
    // again.
    std::erase_if(_displays, [&](const auto& entry) {
        const auto& [place, display] = entry;
        if (!forceRespawn && place >= _visible.From && place < _visible.To) return false;
        ReturnToPool(display);
        return true;
    });
    for (int i = _visible.From; i < _visible.To; ++i) {
        if (_displays.contains(i)) continue;
        const auto display = TakeFromPool(_filteredItems[std::size_t(i)]);
        // Half a width is added to the place's left edge: with a width of 300 and a pitch of 320,
        // place 2 lies at 150 + 640 = 790.
        display->Owner().SetLocalPosition(
            {DisplayWidth / 2 + Pitch() * float(i), display->Owner().LocalPosition().y, 0});
        _displays[i] = display;
    }
    int order = 0;
    // The map runs by place, so the order among siblings follows the row even when a pooled
    // display is put in at the front.
    for (const auto& [place, display] : _displays) display->Owner().SetSiblingIndex(++order);
}

void RegularContractListScreen::ReturnToPool(const Display& display) {
    // The old handler holds the old item. If it stayed, a tap after reuse would raise the event
    // for both items.
    display->OnActivateClicked.RemoveAll();
    display->CleanUp();
    display->Owner().SetActive(false);
    _pool.push_back(display);
}

RegularContractListScreen::Display RegularContractListScreen::TakeFromPool(const Item& item) {
    // New and pooled displays are filled by the same code, so both get the item and exactly one
    // handler for it.
    const auto fill = [&](RegularContractBlueprintDisplay& display) {
        display.Setup(*_gameData, _carContext, item);
        display.OnActivateClicked.Add(this, [this, item] { OnContractActivateClicked(item); });
    };
    if (_pool.empty())
        return &InstancingStage::InstantiateUiTemplate<RegularContractBlueprintDisplay>(
            *_regularContractBlueprintDisplay, fill);
    const Display display = _pool.back();
    _pool.pop_back();
    fill(*display);
    display->Owner().SetActive(true);
    return display;
}
