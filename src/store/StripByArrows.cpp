/*
 * Turns a sideways step into choosing the next or previous card of the list on the same object,
 * and takes the focus along unless the step came from a control with TakesFocusFirst.
 */
#include "store/StripByArrows.h"

#include "store/EarnableItemList.h"

REGISTER_TYPE(StripByArrows);

bool StripByArrows::Take(const Selectable& from, Vec2 direction) {
    if (direction.x == 0 || !(from.TakesFocusFirst || from.Owner().IsChildOf(Owner()))) return false;
    auto& list = *Owner().GetComponent<EarnableItemList>();
    list.ChooseNext(direction.x > 0 ? 1 : -1);
    if (from.TakesFocusFirst) return true;
    if (auto* chosen = list.Chosen()) Focus::LeadTo(*chosen);
    return true;
}
