// A level of a car in a list that goes from level to level, with the contracts that it brings.
#pragma once
#include "contracts/ContractBlueprintDisplays.h"

class ContractLevelEntry final : public Component {
public:
    Event<Ref<CarEarnableDefinition>> OnContractActivateClicked;
    void Setup(const GameData& gameData, const Ref<Car>& car, int presentingLevelIndex);  // once
    bool AnyContracts() const { return _anyContracts; }
    FIELDS(ContractLevelEntry, _regularContractBlueprintDisplay, _levelTitle, _pastLevelElements, _activeLevelElements,
           _futureLevelElements, _pastLevelColorSet, _activeLevelColorSet, _futureLevelColorSet,
           _levelShortFormattedLocale)

private:
    Ref<RegularContractBlueprintDisplay> _regularContractBlueprintDisplay;
    Ref<Label> _levelTitle;
    std::vector<Ref<SceneObject>> _pastLevelElements, _activeLevelElements, _futureLevelElements;
    Ref<GraphicColorSet> _pastLevelColorSet, _activeLevelColorSet, _futureLevelColorSet;
    Ref<LocalizedString> _levelShortFormattedLocale;
    bool _anyContracts = false;
};
