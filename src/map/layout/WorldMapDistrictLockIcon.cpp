/*
 * Shows how many of the district's keys the car has earned, and hides the lock once its access
 * state is unlocked.
 */
#include "map/layout/WorldMapDistrictLockIcon.h"

#include "map/layout/KeyPips.h"

REGISTER_TYPE(WorldMapDistrictLockIcon);

void WorldMapDistrictLockIcon::SetValues(Car& car) {
    // Playing and completing at once jumps to the end of the reset before the new values go in.
    _resetAnimation->Play();
    _resetAnimation->Complete();
    const auto& access = car.GetOrCreateDistrictAccessState(_districtDefinition);
    SetValues(int(access.EarnedKeyIds().size()), !access.Unlocked(), true);
}

void WorldMapDistrictLockIcon::SetValues(int unlockedPips, bool visible, bool instant) {
    ShowKeyPips(_keyPipInstances, *_keyPipTemplate, unlockedPips, int(_districtDefinition->KeyContracts.size()),
                instant);
    _root->SetActive(visible);
}
