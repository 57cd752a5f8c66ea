// Every part that a car can still earn by contract, in one row by the level from which on it is offered. Only what is
// in view exists.
#pragma once
#include "contracts/ContractBlueprintDisplays.h"
#include "contracts/offers/ContractFilters.h"
#include "contracts/offers/ContractLevelHeader.h"
#include "contracts/offers/ContractListScreen.h"

// Setup must have run before the first Update, which reads the content, the viewport and the list.
// Places in _filteredItems are the common key: the window, the displays and the headings are all
// counted in them, so each change of that list has to be followed by new headings and displays.
class RegularContractListScreen final : public ContractListScreen {
public:
    static RegularContractListScreen& Instantiate(const GameData& gameData, const Ref<Car>& carContext,
                                                  bool tutorialMode);

    Event<Ref<CarEarnableDefinition>> OnContractActivateClicked;
    // Polled each frame, so dragging, momentum and a reset of the scroll position need no handlers
    // of their own.
    void Update() override { ShowWhatIsInView(); }
    FIELDS_OF_DERIVED(RegularContractListScreen, ContractListScreen, _regularContractBlueprintDisplay,
                      _levelHeaderTemplate, _regularContractsContentRect, _scrollRect, _viewportRect, _itemTypeFilter,
                      _difficultyFilter, _accessibleFilter, _filterRoot, _noContractsFoundRoot,
                      _noContractsRemainingRoot, _filterChangeAnim, DisplayWidth, Spacing)

private:
    using Item = Ref<CarEarnableDefinition>;
    using Display = Ref<RegularContractBlueprintDisplay>;
    // From equal to To is an empty window. That is also the initial value, so the first window
    // that holds anything spawns its displays.
    struct Window {
        int From = 0, To = 0;  // places in the list, the end left out
        friend bool operator==(const Window&, const Window&) = default;
    };

    void Setup(const GameData& gameData, const Ref<Car>& carContext, bool tutorialMode);
    void ListContracts();
    void FollowFilters();
    void FiltersModified();
    void ItemListChanged();
    void ResetScroll(float contentWidth);
    void ArrangeHeaders();

    // The distance from one place to the next: a width of 300 and a spacing of 20 give 320. It
    // divides in GetVisibleItemRange, so it must not be zero.
    float Pitch() const { return DisplayWidth + Spacing; }
    Window GetVisibleItemRange() const;
    void ShowWhatIsInView();
    void RefreshVisibilities(bool forceRespawn);
    Display TakeFromPool(const Item& item);
    void ReturnToPool(const Display& display);

    float DisplayWidth = 0, Spacing = 0;
    Display _regularContractBlueprintDisplay;
    Ref<ContractLevelHeader> _levelHeaderTemplate;
    Ref<RectTransform> _regularContractsContentRect, _viewportRect;
    Ref<ScrollRect> _scrollRect;
    Ref<ItemTypeFilter> _itemTypeFilter;
    Ref<DifficultyFilter> _difficultyFilter;
    Ref<AccessibleFilter> _accessibleFilter;
    Ref<SceneObject> _filterRoot, _noContractsFoundRoot, _noContractsRemainingRoot;
    Ref<AnimationSequence> _filterChangeAnim;

    Ref<const GameData> _gameData;
    Ref<Car> _carContext;
    std::vector<Item> _regularContracts, _filteredItems;
    // Has an entry for each item in _regularContracts. ArrangeHeaders looks levels up with at(),
    // which throws for an item that is not there.
    std::unordered_map<Item, int> _itemToContractLevel;
    Window _visible;
    std::map<int, Display> _displays;  // by their place in the list
    // Hidden displays without a handler, ready for TakeFromPool.
    std::vector<Display> _pool;
    std::vector<Ref<ContractLevelHeader>> _levelHeaders;  // those beyond the shown levels are hidden
};
