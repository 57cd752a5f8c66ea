/*
 * Copies the original until the row holds total pips, then shows the first total of them and
 * lights the first lit. With lit 2, total 3 and five pips, two are lit, one is unlit and two are
 * hidden.
 */
#include "map/layout/KeyPips.h"

#include "foundation/InstancingStage.h"

void ShowKeyPips(std::vector<Ref<ToggleablePip>>& pips, const ToggleablePip& original, int lit, int total,
                 bool instant) {
    while (int(pips.size()) < total) pips.emplace_back(&InstancingStage::InstantiateUiTemplate(original));
    for (int i = 0; i < int(pips.size()); ++i) {
        auto& pip = *pips[std::size_t(i)];
        pip.Owner().SetActive(i < total);
        if (i < total) pip.SetState(i < lit, instant);
    }
}
