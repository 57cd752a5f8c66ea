/*
 * Works out what the groups at and above an object leave of its alpha, use and touches, by
 * climbing the parents on each question. Changes are passed on the other way: the rectangle is
 * marked for drawing, and the members below are told to refresh.
 */
#include "engine/ui/CanvasGroup.h"

#include <algorithm>

#include "engine/ui/RectTransform.h"

REGISTER_TYPE(CanvasGroup);

void CanvasGroup::SetAlpha(float alpha) {
    alpha = std::clamp(alpha, 0.0f, 1.0f);
    if (_alpha == alpha) return;
    // Only crossing zero makes the rectangle forget its reach; a change from 0.5 to 0.7 just needs
    // a new drawing.
    const bool cameOrWent = (_alpha > 0) != (alpha > 0);
    _alpha = alpha;
    auto* rectangle = Owner().GetInParents<RectTransform>();
    if (!rectangle) return;
    if (cameOrWent) rectangle->ForgetReach();
    rectangle->MarkForDrawing();
}

void CanvasGroup::SetInteractable(bool isInteractable) {
    if (_interactable == isInteractable) return;
    _interactable = isInteractable;
    for (auto* member : Owner().GetAllInChildren<IGroupMember>()) member->Refresh();
}

// From the object upwards, until one lets none above it count.
template<class Visit>
static void EachGroup(const SceneObject& object, Visit visit) {
    for (auto* above = &object; above; above = above->Parent()) {
        const auto* group = above->GetComponent<CanvasGroup>();
        // A disabled group is passed over entirely, so its wish to ignore the groups above does
        // not end the climb either.
        if (!group || !group->IsEnabled()) continue;
        visit(*group);
        if (group->IgnoresParentGroups()) return;
    }
}

float CanvasGroup::AlphaOf(const SceneObject& object) {
    float alpha = 1;
    // Two groups of 0.5 above each other give 0.25; without any group it stays 1.
    EachGroup(object, [&](const CanvasGroup& group) { alpha *= group._alpha; });
    return alpha;
}
bool CanvasGroup::IsInteractable(const SceneObject& object) {
    bool isInteractable = true;
    EachGroup(object, [&](const CanvasGroup& group) { isInteractable &= group._interactable; });
    return isInteractable;
}
bool CanvasGroup::BlocksRaycasts(const SceneObject& object) {
    bool blocks = true;
    EachGroup(object, [&](const CanvasGroup& group) { blocks &= group._blocksRaycasts; });
    return blocks;
}

void CanvasGroup::Changed() {
    // A group that comes or goes may change both visibility and use, so both the drawing and the
    // members have to hear of it.
    if (auto* rectangle = Owner().GetInParents<RectTransform>()) rectangle->ForgetReach(), rectangle->MarkForDrawing();
    for (auto* member : Owner().GetAllInChildren<IGroupMember>()) member->Refresh();
}
