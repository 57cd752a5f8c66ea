// Contracts that can be started, each with the button that does it. The screen that shows one starts it.
//
//   display.OnActivateClicked.Add(this, [=, this] { Start(item); });
//   display.Setup(gameData, car, item);
//
// They show what is true when they are set up: do that again when it may have changed, after CleanUp.
#pragma once
#include "contracts/ContractDisplayBase.h"
#include "ui/GraphicColorSet.h"
#include "ui/QvrCurrencyButton.h"
#include "ui/QvrTouchFeedback.h"
#include "ui/QvrUiClickHandler.h"

struct ContractOffer;

class StaticContractBlueprintDisplay : public ContractDisplayBase, public IQvrUiClickHandler {
public:
    enum class DisplayState { Normal, Locked, Active, Completed };

    Event<> OnActivateClicked, OnClick;
    void CleanUp() { Erase(); }
    bool Clickable() const { return _clickable; }
    void SetClickable(bool clickable);

    void OnQvrClick() override {
        if (_clickable) OnClick();
    }
    void Awake() override;
    FIELDS_OF_DERIVED(StaticContractBlueprintDisplay, ContractDisplayBase, _hideActivitiesIfUnavailable,
                      _activateButton, _contractSlotsFullRoot, _onClickFeedback, _contractNormalRoots,
                      _contractActiveRoots, _contractLockedRoots, _contractCompletedRoots, _contractNormalColorSet,
                      _contractActiveColorSet, _contractLockedColorSet, _contractCompletedColorSet)

protected:
    void SetupBase(const GameData& gameData, const Ref<Car>& carContext, const ContractOffer& offer,
                   const IItemDisplayQueryResolver* resolver);

private:
    void ShowState(DisplayState displayState);
    void ShowActivation(const GameData& gameData, const ContractOffer& offer);

    bool _hideActivitiesIfUnavailable = false;
    Ref<QvrCurrencyButton> _activateButton;
    Ref<SceneObject> _contractSlotsFullRoot;
    Ref<QvrTouchFeedback> _onClickFeedback;
    std::vector<Ref<SceneObject>> _contractNormalRoots, _contractActiveRoots, _contractLockedRoots,
        _contractCompletedRoots;
    Ref<GraphicColorSet> _contractNormalColorSet, _contractActiveColorSet, _contractLockedColorSet,
        _contractCompletedColorSet;
    bool _clickable = true;
};

class RegularContractBlueprintDisplay final : public StaticContractBlueprintDisplay {
public:
    // Throws where the car does not get the item by contract.
    void Setup(const GameData& gameData, const Ref<Car>& carContext,
               const Ref<CarEarnableDefinition>& carEarnableDefinition,
               const IItemDisplayQueryResolver* itemDisplayQueryResolver = nullptr);
    FIELDS_OF_DERIVED(RegularContractBlueprintDisplay, StaticContractBlueprintDisplay, _levelText, _levelFormatted,
                      _requirementText, _requirementFormatted)

private:
    Ref<Label> _levelText, _requirementText;  // from which level of the car on; and the same while it is locked
    Ref<LocalizedString> _levelFormatted, _requirementFormatted;
};

class CurrencyContractBlueprintDisplay final : public StaticContractBlueprintDisplay {
public:
    void Setup(const GameData& gameData, const Ref<CurrencyDefinition>& currencyDefinition);
    void Refresh();  // when the wallet has changed
    FIELDS_OF_DERIVED(CurrencyContractBlueprintDisplay, StaticContractBlueprintDisplay, _capacityDisplay, _limitText,
                      _limitFormattedLocale)

private:
    Ref<CurrencyBundleDisplay> _capacityDisplay;
    Ref<Label> _limitText;
    Ref<LocalizedString> _limitFormattedLocale;
    Ref<const GameData> _gameData;
    Ref<CurrencyDefinition> _currencyDefinition;
};

class DistrictKeyContractBlueprintDisplay final : public StaticContractBlueprintDisplay {
public:
    void Setup(const GameData& gameData, const Ref<Car>& carContext, const Ref<DistrictDefinition>& districtDefinition,
               const DistrictKeyContractData& districtKeyContractData);
    FIELDS_OF_DERIVED(DistrictKeyContractBlueprintDisplay, StaticContractBlueprintDisplay, _levelText, _levelFormatted,
                      _requirementText, _requirementFormatted)

private:
    Ref<Label> _levelText, _requirementText;  // from which level of the car on; and the same while it is locked
    Ref<LocalizedString> _levelFormatted, _requirementFormatted;
};
