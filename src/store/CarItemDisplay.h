// What cards have in common, and those of car items besides: the marks of their state, and the price.
#pragma once
#include "store/ItemDisplayQueryResolver.h"
#include "ui/CurrencyBundleDisplay.h"

// Each kind has a class with its own Setup.
class ItemDisplayBase : public Component {
public:
    FIELDS(ItemDisplayBase)
};

class CarItemDisplay : public ItemDisplayBase {
public:
    FIELDS_OF_DERIVED(CarItemDisplay, ItemDisplayBase, _ownedRoot, _newRoot, _lockedRoot, _installedRoot, _costDisplay)

protected:
    void SetupCarItemDisplay(const Ref<CarEarnableDefinition>& earnableDefinition,
                             const IItemDisplayQueryResolver& queryResolver);

private:
    Ref<SceneObject> _ownedRoot, _newRoot, _lockedRoot, _installedRoot;
    Ref<CurrencyBundleDisplay> _costDisplay;
};

// For cards with marks of their own. Each part may be absent from the template.
struct ItemMarks {
    static void Show(const Ref<SceneObject>& root, bool isShown) {
        if (root) root->SetActive(isShown);
    }
    static void ShowText(const Ref<Label>& label, const std::string& text) {
        if (label) label->SetText(text);
    }
    static void ShowCost(const Ref<CurrencyBundleDisplay>& display, const Ref<EarnableDefinition>& earnable,
                         const IItemDisplayQueryResolver& resolver);
};
