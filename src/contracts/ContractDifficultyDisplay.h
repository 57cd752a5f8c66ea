// How hard a contract is: its flames, its name, and what else wears the colour of that.
#pragma once
#include "engine/ui/Label.h"
#include "foundation/LocalizedString.h"
#include "gamedata/contracts/StaticContractBlueprint.h"

// Holds a full set of looks for each difficulty and applies the one that is current. Targets for
// the primary and secondary colours are shared by all three, while flames are listed for each
// difficulty.
class ContractDifficultyDisplay final : public Component {
public:
    // The same flame can be active for one difficulty and inactive for another, which is how a row
    // of flames fills up as contracts get harder.
    struct PerDifficultyReferences {
        std::vector<Ref<Graphic>> ActiveFlames, InactiveFlames;
        FIELDS(PerDifficultyReferences, ActiveFlames, InactiveFlames)
    };
    struct DifficultyColors {
        Colour Primary{1}, Secondary{1}, FlameActive{1}, FlameInactive{1};
        FIELDS(DifficultyColors, Primary, Secondary, FlameActive, FlameInactive)
    };

    ::ContractDifficulty ContractDifficulty() const { return _contractDifficulty; }
    // Does nothing if the value stays the same; call Apply to force a repaint.
    void SetContractDifficulty(::ContractDifficulty contractDifficulty);
    void Apply() const;
    // Needed because setting Easy on a new display changes nothing and so paints nothing.
    void Awake() override { Apply(); }
    FIELDS(ContractDifficultyDisplay, _primaryColorTargets, _secondaryColorTargets, _easyDifficultyReferences,
           _mediumDifficultyReferences, _hardDifficultyReferences, _easyDifficultyColors, _mediumDifficultyColors,
           _hardDifficultyColors, _difficultyNameText, _easyDifficultyName, _mediumDifficultyName, _hardDifficultyName,
           _contractDifficulty)

private:
    std::vector<Ref<Graphic>> _primaryColorTargets, _secondaryColorTargets;
    PerDifficultyReferences _easyDifficultyReferences, _mediumDifficultyReferences, _hardDifficultyReferences;
    DifficultyColors _easyDifficultyColors, _mediumDifficultyColors, _hardDifficultyColors;
    Ref<Label> _difficultyNameText;
    Ref<LocalizedString> _easyDifficultyName, _mediumDifficultyName, _hardDifficultyName;
    ::ContractDifficulty _contractDifficulty = ::ContractDifficulty::Easy;
};
