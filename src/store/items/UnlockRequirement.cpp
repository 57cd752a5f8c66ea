/*
 * Tells how a locked item can be had for a car and offers the buttons that lead there. Setup looks
 * up the item's entry for the car, writes the text and shows the buttons that suit its
 * AcquireMethod. The handlers are attached once in Awake and read the car, item and client of the
 * latest Setup when they are clicked. A purchase ends in OnItemUnlocked, while a visit to the
 * contract runs Setup again.
 */
#include "store/UnlockRequirement.h"

#include "backend/GameServerClient.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/AccessRestrictionLocalisations.h"
#include "gamedata/items/CarItems.h"
#include "store/TransactionHandler.h"
#include "store/UnlockAllItemsScreen.h"

REGISTER_TYPE(UnlockRequirement);

namespace {

const AccessRestrictionLocalisations& Texts() {
    // The cast is to a reference, so an asset of another type throws std::bad_cast instead of
    // giving null.
    return dynamic_cast<const AccessRestrictionLocalisations&>(*GameDatabase::FindAsset("access_restrictions"));
}

// A layout may leave out a button; nothing happens for it then.
void Show(const auto& button, bool isShown) {
    if (button) button->Owner().SetActive(isShown);
}

}  // namespace

void UnlockRequirement::Awake() {
    if (PurchaseFromBlackmarketButton)
        PurchaseFromBlackmarketButton->Button->OnClick().Add(this, [this] { PurchaseFromBlackmarket(); });
    if (UnlockAllItemsButton) UnlockAllItemsButton->OnClick().Add(this, [this] { UnlockAllItems().Forget(); });
    if (ViewContractButton) ViewContractButton->OnClick().Add(this, [this] { ViewContract().Forget(); });
}

void UnlockRequirement::HideButtons() {
    Show(PurchaseFromBlackmarketButton, false);
    Show(UnlockAllItemsButton, false);
    Show(ViewContractButton, false);
}

// Serves as the first step of Setup, too: with all buttons hidden, each case there only has to
// show its own.
void UnlockRequirement::SetupBasic(const std::string& requirementsText) {
    RequirementsText->SetText(requirementsText);
    HideButtons();
}

void UnlockRequirement::Setup(const Ref<Car>& carContext, const Ref<CarEarnableDefinition>& earnable,
                              ::GameServerClient& gameServerClient) {
    _gameServerClient = &gameServerClient;
    _carContext = carContext;
    _earnable = earnable;
    const auto* entry = CarItems::GetItemCompatibility(*carContext->CarDefinition, earnable);
    SetupBasic(Texts().GetForItemCompatibility(entry));
    // Without an entry the text chosen for null stays, and no button is offered.
    if (!entry) return;
    switch (entry->AcquireMethod) {
        case ItemAcquireMethod::RewardPool:
            return Show(UnlockAllItemsButton, true);
        case ItemAcquireMethod::Blackmarket:
            if (PurchaseFromBlackmarketButton)
                PurchaseFromBlackmarketButton->CurrencyDisplay->SetCurrencyBundle(entry->BlackmarketCost);
            return Show(PurchaseFromBlackmarketButton, true);
        case ItemAcquireMethod::Contract:
            return ShowContractRoads(*entry);
        case ItemAcquireMethod::IncludedWithCarPurchase:
            // Nothing can be done for the item alone, so the text has to do.
            return;
    }
}

// Both roads end where the contract already runs.
void UnlockRequirement::ShowContractRoads(const CarItemCompatibility& entry) {
    // A contract counts as the same one if its SourceId matches that of the entry's blueprint.
    const bool isRunning = std::ranges::any_of(_carContext->ContractsInfo().Contracts(), [&](const auto& contract) {
        return contract->SourceId == entry.ContractBlueprint.SourceId;
    });
    Show(UnlockAllItemsButton, !isRunning);
    // The road has to be set before the button may show, because ViewContract calls it without
    // asking again.
    Show(ViewContractButton, !isRunning && ContractRoad());
}

void UnlockRequirement::PurchaseFromBlackmarket() {
    const auto reward = std::make_shared<CarItemReward>();
    reward->ItemDefinition = _earnable;
    // The token, client, car and item are copied into the purchase, so a later Setup for another
    // item does not change one that is under way.
    const auto ct = DestroyToken();
    TransactionHandler::Create(*_gameServerClient)
        .SetCost(CarItems::GetItemCompatibility(*_carContext->CarDefinition, _earnable)->BlackmarketCost)
        .SetProductAndOutcome(reward)
        .OnExecute([client = _gameServerClient, car = _carContext, item = _earnable, ct] {
            return client->PurchaseFromBlackmarket(car, item, false, ct);
        })
        .OnSucceeded([self = Ref(this)] {
            // The component may be gone by the time the purchase succeeds, so the reference is
            // tested first.
            if (self) self->OnItemUnlocked();
        })
        .RunOrTell(ct)
        .Forget();
}

Task<> UnlockRequirement::UnlockAllItems() {
    const auto result = co_await UnlockAllItemsScreen::Show(_gameServerClient, _carContext, DestroyToken());
    // Leaving the screen with another result changes nothing here.
    if (result == UnlockAllItemsScreen::Result::Buy) OnItemUnlocked();
}

Task<> UnlockRequirement::ViewContract() {
    co_await ContractRoad()(_gameServerClient, _carContext, _earnable, DestroyToken());
    // The arguments are the members themselves, so Setup assigns them to themselves and looks at
    // the contracts again. If the contract now runs, both buttons disappear.
    Setup(_carContext, _earnable, *_gameServerClient);  // the contract may have begun there
}
