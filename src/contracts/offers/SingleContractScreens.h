// One contract by itself, for those who come to it from the item that it earns or from the district that it opens.
#pragma once
#include "contracts/ContractBlueprintDisplays.h"
#include "ui/AnimatedScreen.h"

// The common part of the screens below. A derived screen owns its display and hands it to Enter
// once, since each call adds another handler to the display.
class SingleContractScreen : public AnimatedScreen {
public:
    // Neither event closes the screen by itself. The one who instantiates it has to subscribe to
    // both.
    Event<> OnActivateButtonClicked, OnBack;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(SingleContractScreen, AnimatedScreen)

protected:
    // Takes the base type of the displays, so one function serves all three kinds. It reads
    // nothing of the contract and may run before the display is set up.
    void Enter(StaticContractBlueprintDisplay& display);

private:
    // Filled by Enter and let go in PreDisposeDestroyAsync, after the ending of the base class.
    Scope _headerShowRequest;
};

class RegularContractScreen final : public SingleContractScreen {
public:
    // The resolver is optional and goes to the display unchanged, null included.
    static RegularContractScreen& Instantiate(const GameData& gameData, const Ref<Car>& carContext,
                                              const Ref<CarEarnableDefinition>& carEarnableDefinition,
                                              const IItemDisplayQueryResolver* itemDisplayQueryResolver = nullptr);
    FIELDS_OF_DERIVED(RegularContractScreen, SingleContractScreen, _regularContractBlueprintDisplay)

private:
    Ref<RegularContractBlueprintDisplay> _regularContractBlueprintDisplay;
};

class DistrictKeyContractScreen final : public SingleContractScreen {
public:
    static DistrictKeyContractScreen& Instantiate(const GameData& gameData, const Ref<Car>& carContext,
                                                  const Ref<DistrictDefinition>& districtDefinition,
                                                  const DistrictKeyContractData& districtKeyContractData);
    FIELDS_OF_DERIVED(DistrictKeyContractScreen, SingleContractScreen, _districtKeyContractBlueprintDisplay)

private:
    Ref<DistrictKeyContractBlueprintDisplay> _districtKeyContractBlueprintDisplay;
};

class CurrencyContractScreen final : public SingleContractScreen {
public:
    // Returns a reference to a screen that is already entered and filled, because both happen in
    // the callback of the instantiation.
    static CurrencyContractScreen& Instantiate(const GameData& gameData,
                                               const Ref<CurrencyDefinition>& currencyDefinition);
    FIELDS_OF_DERIVED(CurrencyContractScreen, SingleContractScreen, _currencyContractBlueprintDisplay)

private:
    Ref<CurrencyContractBlueprintDisplay> _currencyContractBlueprintDisplay;
};
