/*
 * Copies the template once per item or reward, puts the matching card under the copy's ChildRoot
 * and hands the copy back to the caller.
 */
#include "store/ItemContainers.h"

#include "foundation/InstancingStage.h"

ItemContainers::ItemContainers(const GenericItemContainer& original, const ItemDisplayTemplateSet& displays,
                               const IItemDisplayQueryResolver& resolver)
    : _original(original), _displays(displays), _resolver(resolver) {
    // Hiding the template is the one change made to it here, so the const is cast away; Add passes
    // it on as const.
    const_cast<GenericItemContainer&>(original).Owner().SetActive(false);
}

GenericItemContainer& ItemContainers::Add(const Ref<EarnableDefinition>& item) const {
    return InstancingStage::InstantiateUiTemplate(_original, [&](GenericItemContainer& copy) {
        _displays.InstantiateEarnableItemDisplay(item, _resolver, *copy.ChildRoot);
    });
}

GenericItemContainer& ItemContainers::Add(const RewardBase& reward) const {
    return InstancingStage::InstantiateUiTemplate(_original, [&](GenericItemContainer& copy) {
        _displays.InstantiateItemDisplayForRewardContents(reward, _resolver, *copy.ChildRoot);
    });
}
