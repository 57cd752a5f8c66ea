// Items of which the car has one, and the button that fits another: tyres, suspension, camber.
#pragma once
#include "customisation/ItemEditorScreen.h"
#include "garage/SingleActionWithCostInspector.h"
#include "model/CarUtilities.h"

// Lets the player choose one item from those compatible with the car and reports the choice
// through events, without fitting anything itself. Setup frames the car, fills the strip and
// builds the inspector; each new choice builds the inspector again. A click on its button and an
// unlocked requirement both end in ApplySelection, which raises OnInstallClick.
template<class Item>
class ItemSelectScreen : public ItemEditorScreen {
public:
    Event<Ref<Item>> OnSelectionChange, OnInstallClick;
    FIELDS_OF_DERIVED(ItemSelectScreen, ItemEditorScreen, _inspectorTemplate)

protected:
    void Setup(const Ref<Item>& fitted, ItemDisplayQueryResolverRef queryResolver) {
        Frame(_cameraOffset);
        _selection = fitted;
        ShowItems(AsItems(CarUtilities::GetAllCompatibleItems<Item>(*Build().CarDefinition)), _selection,
                  std::move(queryResolver));
        // Needs the resolver that ShowItems has just stored, so it cannot move above that call.
        CreateInspector();
        Appear();
    }

private:
    void OnItemTapped(const Ref<EarnableDefinition>& item) override {
        // A tap on the item already chosen ends here, so listeners hear of real changes only.
        if (!Choose(_selection, item)) return;
        CreateInspector();
        OnSelectionChange(_selection);
    }
    void ApplySelection() override { OnInstallClick(_selection); }
    void CreateInspector() {
        ShowInspector(*_inspectorTemplate, [this](SingleActionWithCostInspector& copy) {
            copy.Setup(_queryResolver->GetCost(_selection),
                       IsOwned(_selection) && !_queryResolver->IsEquipped(_selection),
                       _queryResolver->ShowCost(_selection));
            copy.OnActionClick.Add(this, [this] { ApplySelection(); });
        });
        ShowRequirements(_selection);
    }

    Ref<SingleActionWithCostInspector> _inspectorTemplate;
    Ref<Item> _selection;
};
