/*
 * Shows one entry of a decal pack's preview, and refreshes only when the pack or the index differs
 * from the last one. A new pack keeps the index.
 */
#include "store/DecalPackPreviewUi.h"

REGISTER_TYPE(DecalPackPreviewUi);

void DecalPackPreviewUi::SetDecalPackDefinition(const Ref<::DecalPackDefinition>& pack) {
    if (_decalPackDefinition == pack) return;
    _decalPackDefinition = pack;
    Refresh();
}

void DecalPackPreviewUi::SetIndex(int index) {
    if (_index == index) return;
    _index = index;
    Refresh();
}

void DecalPackPreviewUi::Refresh() {
    if (!_decalPackDefinition || _decalPackDefinition->PreviewEntries.empty()) return ShowNothing();
    const auto& entries = _decalPackDefinition->PreviewEntries;
    // The index may run past the end: 7 with three entries shows entry 1.
    const auto& entry = entries[std::size_t(_index) % entries.size()];
    Show(entry.Sprite, entry.AspectRatio, entry.TreatAsSdf);
}
