/*
 * Sets a mod's primary slot and rebuilds its list of occupied slots, primary first.
 */
#include "gamedata/items/ModDefinition.h"

#include <algorithm>

void ModDefinition::SetPrimarySlot(Ref<SlotDefinition> slot) {
    _primarySlot = slot;
    _allOccupiedSlots = {slot};
    // Copies the additional slots as they stand now, so they must be filled in before.
    _allOccupiedSlots.insert(_allOccupiedSlots.end(), _additionalSlots.begin(), _additionalSlots.end());
    std::erase_if(_allOccupiedSlots, [](const auto& occupied) { return !occupied; });
}
