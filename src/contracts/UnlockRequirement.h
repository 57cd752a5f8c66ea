// How the player gets an item that a car does not have, in a sentence, and the button that leads there: buy it from the
// black market, look at the contract that earns it, or unlock everything at once.
#pragma once
#include "contracts/ActiveContractDisplay.h"
#include "engine/core/Event.h"
#include "engine/ui/Label.h"
#include "gamedata/items/CarItemCompatibility.h"
#include "model/player/Car.h"
#include "ui/QvrCurrencyButton.h"

class GameServerClient;

class UnlockRequirement final : public Component {
public:
    Event<> OnItemUnlocked;

    void Setup(const Ref<Car>& carContext, const Ref<CarEarnableDefinition>& earnable,
               ::GameServerClient& gameServerClient);
    void SetupBasic(const std::string& requirementsText);  // the sentence alone

    void Awake() override;
    void OnDisable() override {
        if (_activeContractDisplay) _activeContractDisplay->CleanUp();
    }
    FIELDS(UnlockRequirement, RequirementsText, PurchaseFromBlackmarketButton, UnlockAllItemsButton, ViewContractButton,
           _activeContractDisplay)

private:
    void HideActions();
    void ShowContractRoads(const CarItemCompatibility& entry);
    void PurchaseFromBlackmarket();
    Task<> UnlockAllItems();
    Task<> ViewContract();

    Ref<Label> RequirementsText;
    Ref<QvrCurrencyButton> PurchaseFromBlackmarketButton;
    Ref<QvrButton> UnlockAllItemsButton, ViewContractButton;
    Ref<ActiveContractDisplay> _activeContractDisplay;

    Ref<::GameServerClient> _gameServerClient;
    Ref<Car> _carContext;
    Ref<CarEarnableDefinition> _earnable;
};
