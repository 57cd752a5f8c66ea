/*
 * Turns the way an item is acquired into a sentence and the controls that go with it. Setup keeps
 * the client, car and item, hides every action and then shows those that fit the acquire method.
 * The button handlers, added once in Awake, work on what Setup kept last, so Setup has to come
 * before a press. A purchase on the black market and a purchase on the unlock-all screen both end
 * in OnItemUnlocked, while a visit to the contract runs Setup again.
 */
#include "contracts/UnlockRequirement.h"

#include "backend/GameServerClient.h"
#include "contracts/ContractsProcess.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/AccessRestrictionLocalisations.h"
#include "gamedata/items/CarItems.h"
#include "model/BlackmarketPurchase.h"
#include "store/TransactionHandler.h"
#include "store/UnlockAllItemsScreen.h"

REGISTER_TYPE(UnlockRequirement);

namespace {

const AccessRestrictionLocalisations& Texts() {
    return dynamic_cast<const AccessRestrictionLocalisations&>(*GameDatabase::FindAsset("access_restrictions"));
}

// Gives the text of the first prerequisite in list order that the car does not meet. If all are
// met there is no text, and the caller falls back to that of the refusal.
std::optional<std::string> WhatIsMissing(const Car& car, const CarEarnableDefinition& item) {
    const auto missing = std::ranges::find_if(item.Prerequisites, [&](const auto& each) { return !each.IsMet(car); });
    return missing == item.Prerequisites.end() ? std::nullopt : Texts().GetForPrerequisite(*missing);
}

// The reference may be empty, as a prefab need not have each of these controls.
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

// Run before anything is shown, so that nothing stays from an earlier item. The contract display
// is cleaned up before it is switched off.
void UnlockRequirement::HideActions() {
    Show(PurchaseFromBlackmarketButton, false);
    Show(UnlockAllItemsButton, false);
    Show(ViewContractButton, false);
    if (_activeContractDisplay) _activeContractDisplay->CleanUp();
    Show(_activeContractDisplay, false);
}

void UnlockRequirement::SetupBasic(const std::string& requirementsText) {
    RequirementsText->SetText(requirementsText);
    HideActions();
}

void UnlockRequirement::Setup(const Ref<Car>& carContext, const Ref<CarEarnableDefinition>& earnable,
                              ::GameServerClient& gameServerClient) {
    _gameServerClient = &gameServerClient;
    _carContext = carContext;
    _earnable = earnable;
    const auto* entry = CarItems::GetItemCompatibility(*carContext->CarDefinition, earnable);
    SetupBasic(Texts().GetForItemCompatibility(entry));
    // An item without an entry for this car keeps the sentence alone, with all actions hidden.
    if (!entry) return;
    switch (entry->AcquireMethod) {
        case ItemAcquireMethod::RewardPool:
            return Show(UnlockAllItemsButton, true);
        case ItemAcquireMethod::Blackmarket:
            // Missing money alone is no refusal here, so the button with its price still appears.
            // Any other refusal replaces the sentence, preferring the unmet prerequisite to the
            // general text, and leaves the button hidden.
            if (const auto refusal = Refusal::BesidesMoney(
                    BlackmarketPurchase::WhyNot(*earnable, *carContext, gameServerClient.GameData().Wallet())))
                return SetupBasic(WhatIsMissing(*carContext, *earnable).value_or(refusal->Text()));
            if (PurchaseFromBlackmarketButton)
                PurchaseFromBlackmarketButton->CurrencyDisplay->SetCurrencyBundle(entry->BlackmarketCost);
            return Show(PurchaseFromBlackmarketButton, true);
        case ItemAcquireMethod::Contract:
            return ShowContractRoads(*entry);
        case ItemAcquireMethod::IncludedWithCarPurchase:
            return;
    }
}

// Where the contract already runs, it is shown in their place.
void UnlockRequirement::ShowContractRoads(const CarItemCompatibility& entry) {
    // The running contract is found by comparing the SourceId of the entry's blueprint with that
    // of each contract on the car.
    const auto& contracts = _carContext->ContractsInfo().Contracts();
    const auto running =
        std::ranges::find(contracts, entry.ContractBlueprint.SourceId, [](const auto& each) { return each->SourceId; });
    const bool isRunning = running != contracts.end();
    Show(UnlockAllItemsButton, !isRunning);
    Show(ViewContractButton, !isRunning);
    // While the contract runs both buttons stay hidden, even if there is no display to take their
    // place.
    if (!isRunning || !_activeContractDisplay) return;
    _activeContractDisplay->Setup(_gameServerClient->GameData(), *running);
    Show(_activeContractDisplay, true);
}

void UnlockRequirement::PurchaseFromBlackmarket() {
    const auto reward = std::make_shared<CarItemReward>();
    reward->ItemDefinition = _earnable;
    const auto ct = DestroyToken();
    // Asked again at the press, since the item may have become owned after Setup. Then the cost is
    // an empty bundle and the execution finishes without calling the server, yet success is still
    // announced through OnItemUnlocked.
    const bool isOwned =
        Refusal::IsOwned(BlackmarketPurchase::WhyNot(*_earnable, *_carContext, _gameServerClient->GameData().Wallet()));
    TransactionHandler::Create(*_gameServerClient)
        .SetCost(isOwned ? CurrencyBundle() : BlackmarketPurchase::CostOf(*_earnable, *_carContext->CarDefinition))
        .SetProductAndOutcome(reward)
        .OnExecute([client = _gameServerClient, car = _carContext, item = _earnable, isOwned, ct] {
            return isOwned ? Finished() : client->PurchaseFromBlackmarket(car, item, false, ct);
        })
        .OnSucceeded([self = Ref(this)] {
            if (self) self->OnItemUnlocked();
        })
        .RunOrTell(ct)
        .Forget();
}

Task<> UnlockRequirement::UnlockAllItems() {
    const auto result = co_await UnlockAllItemsScreen::Show(_gameServerClient, _carContext, DestroyToken());
    // Other results leave the item locked, so nobody is told.
    if (result == UnlockAllItemsScreen::Result::Buy) OnItemUnlocked();
}

Task<> UnlockRequirement::ViewContract() {
    co_await ContractsProcess::Run(_gameServerClient,
                                   std::make_shared<ViewSingleCarEarnableMode>(_carContext->CarDefinition, _earnable),
                                   DestroyToken());
    Setup(_carContext, _earnable, *_gameServerClient);  // the contract may have begun there
}
