// What a pack of items holds, and the button that buys it, or why there is none.
#pragma once
#include "contracts/UnlockRequirement.h"
#include "engine/ui/LayoutGroup.h"
#include "model/player/GameData.h"
#include "store/ItemDisplayTemplateSet.h"
#include "ui/AnimatedScreen.h"
#include "ui/GenericItemContainer.h"

class CarItemPackPurchaseInspector final : public AnimatedScreen {
public:
    Event<> OnBuyClick;
    void Setup(const GameData& gameData, const Ref<CarItemPackPurchaseDefinition>& pack,
               const std::string& prependText = {});
    FIELDS_OF_DERIVED(CarItemPackPurchaseInspector, AnimatedScreen, _buyButton, _buyButtonNoCost, _itemGridLayoutGroup,
                      _itemDisplayTemplateSet, _smallItemDisplayTemplateSet, _itemTemplate,
                      _unlockRequirementsFormatting, _unlockRequirements, _alreadyPurchasedRoot)

private:
    void ShowContents(const CarItemPackPurchaseDefinition& pack, const IItemDisplayQueryResolver& resolver);

    Ref<QvrCurrencyButton> _buyButton;
    Ref<QvrButton> _buyButtonNoCost;
    Ref<GridLayoutGroup> _itemGridLayoutGroup;
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet, _smallItemDisplayTemplateSet;
    Ref<GenericItemContainer> _itemTemplate;
    Ref<LocalizedString> _unlockRequirementsFormatting;  // {0} the level
    Ref<UnlockRequirement> _unlockRequirements;
    Ref<SceneObject> _alreadyPurchasedRoot;
};
