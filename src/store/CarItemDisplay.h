// What the cards of all car items have in common: the marks of their state, and the price.
#pragma once
#include "store/ItemDisplayTemplateSet.h"
#include "ui/CurrencyBundleDisplay.h"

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
