/*
 * Fills a car's card from its definition, while the query resolver decides on price, rating and
 * marks, so one card can look different from place to place.
 */
#include "store/items/CarDisplay.h"

REGISTER_TYPE(CarDisplay);

void CarDisplay::Setup(const Ref<CarDefinition>& carDefinition, const IItemDisplayQueryResolver& queryResolver) {
    // Cards without the detail block skip it, and the resolver is not asked for the PR.
    if (_carDetailDisplay) _carDetailDisplay->SetupWithValues(*carDefinition, queryResolver.GetPr(*carDefinition));
    _icon.Show(carDefinition->Icon);
    ItemMarks::ShowCost(_costDisplay, carDefinition, queryResolver);
    ItemMarks::Show(_lockedRoot, queryResolver.ShowAsLocked(carDefinition));
    ItemMarks::Show(_ownedRoot, queryResolver.ShowAsOwned(carDefinition));
    ItemMarks::Show(_activeRoot, queryResolver.ShowAsEquipped(carDefinition));
    ItemMarks::Show(_earlyAccessBadge, queryResolver.ShowAsEarlyAccess(carDefinition));
}
