/*
 * Builds one display for each currency that a contract can pay, and raises
 * OnContractActivateClicked with the currency whose display was activated. Setup puts up the
 * header, spawns the displays and only then subscribes to the wallet, whose changes refresh the
 * displays in place. Their order is worked out once and does not follow the wallet.
 */
#include "contracts/offers/CurrencyContractListScreen.h"

#include "foundation/InstancingStage.h"
#include "foundation/ListUtility.h"
#include "gamedata/GameDatabase.h"
#include "model/ContractOffer.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(CurrencyContractListScreen);

CurrencyContractListScreen& CurrencyContractListScreen::Instantiate(const GameData& gameData, bool tutorialMode) {
    return InstancingStage::InstantiateUi(
        CommonTemplates::Ui().CurrencyContractListScreen.Get(),
        [&](CurrencyContractListScreen& copy) { copy.Setup(gameData, tutorialMode); });
}

void CurrencyContractListScreen::Setup(const GameData& gameData, bool tutorialMode) {
    Enter(tutorialMode);
    SpawnDisplays(gameData);
    _onWalletChange = gameData.Wallet().OnChange.Subscribe([this] {
        for (const auto& display : _displayInstances) display->Refresh();
    });
    if (tutorialMode) Welcome();
}

void CurrencyContractListScreen::SpawnDisplays(const GameData& gameData) {
    _currencyContractBlueprintDisplayTemplate->Owner().SetActive(false);
    std::vector<Ref<CurrencyDefinition>> currencies;
    for (const auto& currency : GameDatabase::First<CurrencyTypes>())
        if (currency && currency->CanEarnViaContract) currencies.push_back(currency);
    // False sorts before true, so a scarce currency of difficulty 3 comes before a plentiful one
    // of difficulty 1. Difficulty decides only within each group.
    currencies = ListUtility::OrderBy(std::move(currencies), [&](const Ref<CurrencyDefinition>& currency) {
        return std::pair(ContractOffer::HasPlenty(gameData.Wallet(), currency),
                         currency->ContractData.ContractBlueprint.Features.Difficulty);
    });
    for (const auto& currency : currencies)
        InstancingStage::InstantiateUiTemplate(
            *_currencyContractBlueprintDisplayTemplate, [&](CurrencyContractBlueprintDisplay& display) {
                display.Setup(gameData, currency);
                display.OnActivateClicked.Add(this, [this, currency] { OnContractActivateClicked(currency); });
                _displayInstances.emplace_back(&display);
            });
}

Task<> CurrencyContractListScreen::PreDisposeDestroyAsync() {
    // Ended before the base class begins its own ending, so that no wallet change refreshes
    // displays of a screen that is going away.
    _onWalletChange.End();
    return ContractListScreen::PreDisposeDestroyAsync();
}
