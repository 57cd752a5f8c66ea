/*
 * Paints lists of graphics in the shade that each list has for the contract's colour. With
 * _autoApply on, a change of colour is painted at once; otherwise it waits for a call of Apply.
 */
#include "contracts/ContractColorSet.h"

#include "foundation/ComparisonUtility.h"
#include "model/ByContractColor.h"

REGISTER_TYPE(ContractColorSet);

Colour ContractColorSet::ColorTargets::For(::ContractColor contractColor) const {
    return ByContractColor(contractColor, Orange, Blue, Pink);
}

void ContractColorSet::SetContractColor(::ContractColor contractColor) {
    if (std::exchange(_contractColor, contractColor) != contractColor) AutoApplyInspector();
}

void ContractColorSet::Apply() const {
    for (const auto& target : _targets) {
        Colour colour = target.For(_contractColor);
        for (const auto& graphic : target.Graphics) {
            if (!graphic) continue;
            // Read anew for each graphic, so the alpha of one never passes to the next.
            if (!target.DriveAlpha) colour.a = graphic->GetColour().a;
            if (!ComparisonUtility::IsApproxSame(graphic->GetColour(), colour)) graphic->SetColour(colour);
        }
    }
}

void ContractColorSet::Apply(::ContractColor contractColor) {
    SetContractColor(contractColor);
    if (!_autoApply) Apply();
}
