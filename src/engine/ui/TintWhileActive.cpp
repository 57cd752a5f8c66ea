#include "engine/ui/TintWhileActive.h"

REGISTER_TYPE(TintWhileActive);

void TintWhileActive::OnEnable() {
    for (const auto& target : Targets) {
        if (!target) continue;
        _before.emplace_back(target, target->GetColour());
        target->SetColour(Tint);
    }
}

void TintWhileActive::OnDisable() {
    for (const auto& [target, colour] : std::exchange(_before, {}))
        if (target && target->GetColour() == Tint) target->SetColour(colour);
}
