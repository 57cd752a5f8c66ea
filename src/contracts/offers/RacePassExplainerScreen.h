// Where race passes come from: they come back with time, a contract pays some, and the rest can be bought.
#pragma once
#include "contracts/ContractBlueprintDisplays.h"
#include "store/CurrencyShopScreen.h"

class RacePassExplainerScreen final : public CurrencyShopScreen {
public:
    // Until the player goes back, has bought some or has begun the contract.
    static Task<> ShowIfNeeded(Ref<::GameServerClient> gameServerClient, CancelToken ct = {});
    FIELDS_OF_DERIVED(RacePassExplainerScreen, CurrencyShopScreen, _racePassContractBlueprintDisplay)

protected:
    void OnBought() override { OnClose(); }

private:
    void Setup(const Ref<::GameServerClient>& gameServerClient);
    void StartContract(const Ref<CurrencyDefinition>& racePasses);
    Ref<CurrencyContractBlueprintDisplay> _racePassContractBlueprintDisplay;
};
