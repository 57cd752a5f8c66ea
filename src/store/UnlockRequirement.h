// How the player gets an item that a car does not have, in a sentence, and the button that leads there: buy it from the
// black market, look at the contract that earns it, or unlock everything at once.
#pragma once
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

    // The way to the contract that earns an item: the contracts fill it in.
    using Road = std::function<Task<>(Ref<::GameServerClient>, Ref<Car>, Ref<CarEarnableDefinition>, CancelToken)>;
    static Road& ContractRoad() {
        static auto& road = *new Road;
        return road;
    }

    void Awake() override;
    FIELDS(UnlockRequirement, RequirementsText, PurchaseFromBlackmarketButton, UnlockAllItemsButton, ViewContractButton)

private:
    void HideButtons();
    void ShowContractRoads(const CarItemCompatibility& entry);
    void PurchaseFromBlackmarket();
    Task<> UnlockAllItems();
    Task<> ViewContract();

    Ref<Label> RequirementsText;
    Ref<QvrCurrencyButton> PurchaseFromBlackmarketButton;
    Ref<QvrButton> UnlockAllItemsButton, ViewContractButton;

    Ref<::GameServerClient> _gameServerClient;
    Ref<Car> _carContext;
    Ref<CarEarnableDefinition> _earnable;
};
