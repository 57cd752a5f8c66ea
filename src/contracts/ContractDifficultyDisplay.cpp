/*
 * Paints a view for one of three difficulties: a switch picks the colours, flames and name, and
 * one lambda puts them on. The setter repaints only on a change, so the starting value is painted
 * by Awake.
 */
#include "contracts/ContractDifficultyDisplay.h"

REGISTER_TYPE(ContractDifficultyDisplay);

void ContractDifficultyDisplay::SetContractDifficulty(::ContractDifficulty contractDifficulty) {
    if (std::exchange(_contractDifficulty, contractDifficulty) != contractDifficulty) Apply();
}

void ContractDifficultyDisplay::Apply() const {
    const auto show = [this](const DifficultyColors& colours, const PerDifficultyReferences& flames,
                             const Ref<LocalizedString>& name) {
        const auto paint = [](const std::vector<Ref<Graphic>>& graphics, Colour colour) {
            for (const auto& graphic : graphics)
                if (graphic) graphic->SetColour(colour);
        };
        paint(_primaryColorTargets, colours.Primary);
        paint(_secondaryColorTargets, colours.Secondary);
        // Only the flames listed for this difficulty are painted. One that is in neither of its
        // lists keeps the colour that an earlier difficulty gave it.
        paint(flames.ActiveFlames, colours.FlameActive);
        paint(flames.InactiveFlames, colours.FlameInactive);
        if (_difficultyNameText) _difficultyNameText->SetText(TextOf(name));
    };
    switch (_contractDifficulty) {
        case ::ContractDifficulty::Easy:
            return show(_easyDifficultyColors, _easyDifficultyReferences, _easyDifficultyName);
        case ::ContractDifficulty::Medium:
            return show(_mediumDifficultyColors, _mediumDifficultyReferences, _mediumDifficultyName);
        case ::ContractDifficulty::Hard:
            return show(_hardDifficultyColors, _hardDifficultyReferences, _hardDifficultyName);
    }
    // Reached only by a value outside the three, such as a bad number cast to the enum.
    throw std::out_of_range("ContractDifficulty");
}
