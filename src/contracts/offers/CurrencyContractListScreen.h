// The contracts that pay money, one for each currency. Those that the player has little of come first.
#pragma once
#include "contracts/ContractBlueprintDisplays.h"
#include "contracts/offers/ContractListScreen.h"

class CurrencyContractListScreen final : public ContractListScreen {
public:
    static CurrencyContractListScreen& Instantiate(const GameData& gameData, bool tutorialMode);

    Event<Ref<CurrencyDefinition>> OnContractActivateClicked;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(CurrencyContractListScreen, ContractListScreen, _currencyContractBlueprintDisplayTemplate)

private:
    void Setup(const GameData& gameData, bool tutorialMode);
    void SpawnDisplays(const GameData& gameData);

    Ref<CurrencyContractBlueprintDisplay> _currencyContractBlueprintDisplayTemplate;
    std::vector<Ref<CurrencyContractBlueprintDisplay>> _displayInstances;
    Subscription _onWalletChange;
};
