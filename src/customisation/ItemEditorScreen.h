// Items of one kind in a strip over the car, of which the player tries one after the other. The chosen one has a panel
// with what can be done with it. Where the car does not have it yet, the way to it stands there; whoever goes that way
// to its end has it fitted at once.
#pragma once
#include "contracts/UnlockRequirement.h"
#include "customisation/CustomisationScreen.h"
#include "store/EarnableItemList.h"

class ItemEditorScreen : public CustomisationScreen {
public:
    FIELDS_OF_DERIVED(ItemEditorScreen, AnimatedScreen, _itemList, _applyRequirements, _cameraOffset)

protected:
    // New, locked, fitted, and the cost of fitting.
    ItemDisplayQueryResolverRef ResolverWithCosts() const;

    // The items in the order of all lists, those of the car first. After EnterStage.
    void ShowItems(const std::vector<Ref<CarEarnableDefinition>>& items, const Ref<CarEarnableDefinition>& selection,
                   ItemDisplayQueryResolverRef queryResolver);
    template<class T>
    static std::vector<Ref<CarEarnableDefinition>> AsItems(const std::vector<Ref<T>>& items) {
        return {items.begin(), items.end()};
    }
    // The chosen item's way to the car; none where the car has it.
    void ShowRequirements(const Ref<CarEarnableDefinition>& item);
    void RefreshItems() { _itemList->RefreshUi(); }
    bool IsOwned(const Ref<CarEarnableDefinition>& item) const { return item && _queryResolver->IsOwned(item); }
    // Whether something else of that kind was tapped: it is the choice now.
    template<class T>
    static bool Choose(Ref<T>& choice, const Ref<EarnableDefinition>& tapped) {
        const Ref item = dynamic_cast<T*>(tapped.Get());
        return item && std::exchange(choice, item) != item;
    }

    virtual void OnItemTapped(const Ref<EarnableDefinition>& item) = 0;  // also the one that is chosen already
    virtual void ApplySelection() = 0;

    CameraFramingPlacementPair _cameraOffset;
    Ref<EarnableItemList> _itemList;
    ItemDisplayQueryResolverRef _queryResolver;

private:
    Ref<UnlockRequirement> _applyRequirements;
};
