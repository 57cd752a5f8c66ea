/*
 * Keeps a part registered with at most one manager, leaving the old before joining the new, and
 * flags the part as changed whenever that manager changes.
 */
#include "cars/visuals/livery/DecalBehaviour.h"

void DecalBehaviour::UpdateParentBinding(bool isDisable) {
    IDecalManager* target = nullptr;
    if (!isDisable && IsEnabled() && Owner().ActiveSelf()) target = Owner().GetInParents<IDecalManager>();
    if (_boundParent == target) return;
    if (_boundParent) _boundParent->RemoveDecalBehaviour(*this);
    _boundParent = target;
    if (target) target->AddDecalBehaviour(*this);
    _forceChangeFlag = true;
}
