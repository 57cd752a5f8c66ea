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

    // Where the two roads lead that other parts own. Each answers whether something was unlocked on it; a button whose
    // road does not exist stays hidden.
    using Road = std::function<Task<bool>(Ref<::GameServerClient>, Ref<Car>, Ref<CarEarnableDefinition>, CancelToken)>;
    static inline Road UnlockAllItems, ViewContract;

    void Awake() override;
    FIELDS(UnlockRequirement, RequirementsText, PurchaseFromBlackmarketButton, UnlockAllItemsButton, ViewContractButton)

private:
    void HideButtons();
    void ShowContractRoads(const CarItemCompatibility& entry);
    void PurchaseFromBlackmarket();
    Task<> Follow(Road road);

    Ref<Label> RequirementsText;
    Ref<QvrCurrencyButton> PurchaseFromBlackmarketButton;
    Ref<QvrButton> UnlockAllItemsButton, ViewContractButton;

    Ref<::GameServerClient> _gameServerClient;
    Ref<Car> _carContext;
    Ref<CarEarnableDefinition> _earnable;
};
