/*
 * Stores a district's access record, then raises OnChange for a difference and OnUnlocked for the
 * step to unlocked.
 */
#include "model/player/DistrictAccessState.h"

void DistrictAccessState::SetData(const DistrictAccessStateDto& dto) {
    const bool isUnlocked = !_unlocked && dto.Unlocked;
    const bool isNew = _unlocked != dto.Unlocked || _earnedKeyIds != dto.EarnedKeyIds;
    _unlocked = dto.Unlocked;
    _earnedKeyIds = dto.EarnedKeyIds;
    if (isNew) OnChange(this);
    if (isUnlocked) OnUnlocked(this);
}
