#include "cars/visuals/livery/DecalBehaviour.h"

#include "cars/visuals/livery/DecalManager.h"

void DecalBehaviour::UpdateParentBinding(bool isDisable) {
    DecalManager* target = nullptr;
    if (!isDisable && IsEnabled() && Owner().ActiveSelf()) target = Owner().GetInParents<DecalManager>();
    if (_boundParent == target) return;
    if (_boundParent) _boundParent->RemoveDecalBehaviour(*this);
    _boundParent = target;
    if (target) target->AddDecalBehaviour(*this);
    _forceChangeFlag = true;
}
