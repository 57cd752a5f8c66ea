/*
 * A card for a whole car, set up in one call with the car and a resolver that answers how it
 * stands with the player.
 */
#pragma once
#include "store/CarDetailDisplay.h"
#include "store/CarItemDisplay.h"
#include "store/ItemIcon.h"

class CarDisplay final : public ItemDisplayBase {
public:
    void Setup(const Ref<CarDefinition>& carDefinition, const IItemDisplayQueryResolver& queryResolver);
    FIELDS_OF_DERIVED(CarDisplay, ItemDisplayBase, _carDetailDisplay, _icon, _costDisplay, _lockedRoot, _ownedRoot,
                      _activeRoot, _earlyAccessBadge)

private:
    /* May be left empty: Setup then shows the card without details. */
    Ref<CarDetailDisplay> _carDetailDisplay;
    ItemIcon _icon;
    Ref<CurrencyBundleDisplay> _costDisplay;
    Ref<SceneObject> _lockedRoot, _ownedRoot, _activeRoot, _earlyAccessBadge;
};
