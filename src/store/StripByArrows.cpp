#include "store/StripByArrows.h"

#include "store/EarnableItemList.h"

REGISTER_TYPE(StripByArrows);

bool StripByArrows::Take(const Selectable& from, Vec2 direction) {
    if (direction.x == 0 || !(from.TakesFocusFirst || from.Owner().IsChildOf(Owner()))) return false;
    Owner().GetComponent<EarnableItemList>()->ChooseNext(direction.x > 0 ? 1 : -1);
    if (from.TakesFocusFirst) return true;
    if (auto* chosen = Chosen()) Focus::LeadTo(*chosen);
    return true;
}

Selectable& StripByArrows::EntryNear(Selectable& nearest) const {
    auto* chosen = Chosen();
    return chosen ? *chosen : nearest;
}

Selectable* StripByArrows::Chosen() const {
    for (const auto* entry : Owner().GetAllInChildren<EarnableItemListEntry>())
        if (entry->Selected()) return entry->Owner().GetInChildren<Selectable>();
    return nullptr;
}
