/*
 * Fills the views of contracts on offer. Each Setup gets a ContractOffer for its item, and
 * SetupBase turns that into a state, an activation button and the drawing that the base class
 * does. Two cars can be involved: the offer is looked up for the car passed in, while price and
 * refusal are worked out for the active car. A click on the button only raises OnActivateClicked.
 * Drawing adds pips and rewards to those already there, so a view that is set up again has to go
 * through CleanUp first.
 */
#include "contracts/ContractBlueprintDisplays.h"

#include "foundation/TextFormat.h"
#include "model/ContractOffer.h"

REGISTER_TYPE(RegularContractBlueprintDisplay);
REGISTER_TYPE(CurrencyContractBlueprintDisplay);
REGISTER_TYPE(DistrictKeyContractBlueprintDisplay);

namespace {

using DisplayState = StaticContractBlueprintDisplay::DisplayState;

// The order decides where several flags are set: an offer that is both running and locked shows as
// Active, and an earned one is Completed whatever else holds.
DisplayState StateOf(const ContractOffer& offer) {
    return offer.IsEarned    ? DisplayState::Completed
           : offer.IsRunning ? DisplayState::Active
           : offer.IsLocked  ? DisplayState::Locked
                             : DisplayState::Normal;
}

// Turns a missing offer into an exception before anything is drawn, so a Setup that throws here
// leaves the view as it was.
ContractOffer Existing(std::optional<ContractOffer> offer) {
    if (!offer) throw std::invalid_argument("There is no contract for this");
    return std::move(*offer);
}

// Level indices count from zero and players read them from one: index 4 is written as 5. Views
// without the label are skipped.
void ShowLevel(const Ref<Label>& label, const Ref<LocalizedString>& format, int levelIndex) {
    if (label) label->SetText(FormatText(TextOf(format), levelIndex + 1));
}

}  // namespace

void StaticContractBlueprintDisplay::Awake() {
    // The base connects the rewards button here; without this call the list of rewards would not
    // open.
    ContractDisplayBase::Awake();
    if (_activateButton) _activateButton->Button->OnClick().Add(this, [this] { OnActivateClicked(); });
}

void StaticContractBlueprintDisplay::SetClickable(bool clickable) {
    // Kept for OnQvrClick, which drops clicks while this is false; the touch feedback follows, so
    // that the view doesn't react to a touch that does nothing.
    _clickable = clickable;
    if (_onClickFeedback) _onClickFeedback->SetEnabled(clickable);
}

void StaticContractBlueprintDisplay::SetupBase(const GameData& gameData, const Ref<Car>& carContext,
                                               const ContractOffer& offer, const IItemDisplayQueryResolver* resolver) {
    const auto& [blueprint, rewards] = std::tie(offer.Blueprint, offer.Rewards);
    ShowState(StateOf(offer));
    ShowActivation(gameData, offer);
    // Becomes IsCurrencyContract, which takes part in the choice of title. A single reward of
    // another kind makes it false; an empty list makes it true.
    const bool paysMoneyAlone = std::ranges::all_of(
        rewards, [](const auto& reward) { return dynamic_cast<const CurrencyReward*>(reward.get()) != nullptr; });
    // Used when the caller brings no resolver of its own: with no display features asked for, the
    // rewards are drawn plain.
    const GameDataItemDisplayQueryResolver noMarks(gameData, carContext, ItemDisplayFeatures::None);
    Draw({&gameData, carContext, blueprint.Features, blueprint.Races, blueprint.Challenges, rewards, paysMoneyAlone},
         resolver ? *resolver : noMarks);
}

// An object may stand in the lists of several states.
void StaticContractBlueprintDisplay::ShowState(DisplayState displayState) {
    const struct {
        DisplayState state;
        const std::vector<Ref<SceneObject>>& roots;
        const Ref<GraphicColorSet>& colours;
    } looks[] = {{DisplayState::Normal, _contractNormalRoots, _contractNormalColorSet},
                 {DisplayState::Active, _contractActiveRoots, _contractActiveColorSet},
                 {DisplayState::Locked, _contractLockedRoots, _contractLockedColorSet},
                 {DisplayState::Completed, _contractCompletedRoots, _contractCompletedColorSet}};
    for (const auto& look : looks) {
        for (const auto& root : look.roots) Show(root, look.state == displayState);
        if (look.state == displayState && look.colours) look.colours->Apply();
    }
    // Without the flag the activities are left as they are, not switched on.
    if (_hideActivitiesIfUnavailable) Show(_activitiesRoot, displayState == DisplayState::Normal);
}

// Contracts are always started for the car that is being driven, whichever car they are shown for.
void StaticContractBlueprintDisplay::ShowActivation(const GameData& gameData, const ContractOffer& offer) {
    const auto& car = gameData.ActiveCar();  // none while the player is still choosing the first one
    const bool isFull = car && ContractOffer::AreSlotsFull(*car);
    Show(_contractSlotsFullRoot, isFull);
    if (!_activateButton) return;
    // With all slots taken the button gives way to the notice above, and without a car there is
    // nothing to start the contract for, so it is hidden then, too.
    _activateButton->Owner().SetActive(car && !isFull);
    if (!car) return;
    // Only what Refusal::BesidesMoney reports disables the button, so the click can still reach
    // the screen when the refusal is none of these. The price is shown either way.
    _activateButton->Button->SetInteractable(!Refusal::BesidesMoney(offer.WhyNot(*car, gameData.Wallet())));
    _activateButton->CurrencyDisplay->SetCurrencyBundle(offer.CostFor(*car));
}

void RegularContractBlueprintDisplay::Setup(const GameData& gameData, const Ref<Car>& carContext,
                                            const Ref<CarEarnableDefinition>& carEarnableDefinition,
                                            const IItemDisplayQueryResolver* itemDisplayQueryResolver) {
    SetupBase(gameData, carContext, Existing(ContractOffer::For(*carContext, carEarnableDefinition)),
              itemDisplayQueryResolver);
    // The result is used unchecked because Existing, one step earlier, has already thrown if the
    // car has no such contract.
    const int level =
        CarItems::GetItemCompatibility(*carContext->CarDefinition, carEarnableDefinition)->ContractCarLevelIndex;
    // Both labels get the same level and differ only in their format; which of them is seen
    // depends on the roots of the state.
    ShowLevel(_levelText, _levelFormatted, level);
    ShowLevel(_requirementText, _requirementFormatted, level);
}

void CurrencyContractBlueprintDisplay::Setup(const GameData& gameData,
                                             const Ref<CurrencyDefinition>& currencyDefinition) {
    // Kept together with the currency so that Refresh can repeat this call without arguments.
    _gameData = &gameData;
    _currencyDefinition = currencyDefinition;
    const auto& car = gameData.ActiveCar();
    const auto& data = currencyDefinition->ContractData;
    const FallbackQueryResolver noMarks;
    // With a car, the offer comes from the car and the wallet. Without one, it is put together
    // from the currency's own data, with its flags at their defaults, so that the contract can be
    // shown before the first car is chosen.
    SetupBase(
        gameData, car,
        car ? Existing(ContractOffer::For(*car, currencyDefinition, gameData.Wallet()))
            : ContractOffer{data.ContractBlueprint,
                            {std::make_shared<CurrencyReward>(currencyDefinition->CreateBundle(data.AmountRewarded))}},
        &noMarks);
    const int limit = data.MaxAmountInWallet;
    if (_capacityDisplay) _capacityDisplay->SetCurrencyBundle(currencyDefinition->CreateBundle(limit));
    if (!_limitText) return;
    constexpr int manyContracts = 1000;  // nobody needs to hear of a limit that is further away
    // The limit is measured in contracts: 5000 at 50 each is 100 contracts away and is shown,
    // 100000 at 50 is 2000 away and is hidden. The max keeps a reward of zero from dividing by
    // zero.
    _limitText->Owner().SetActive(limit / std::max(1, data.AmountRewarded) < manyContracts);
    _limitText->SetText(FormatText(TextOf(_limitFormattedLocale), Culture::Current().FormatNumber(limit, "N0")));
}

void CurrencyContractBlueprintDisplay::Refresh() {
    // Must come first, as Setup would otherwise add a second set of pips and rewards. Needs an
    // earlier Setup, whose arguments it reuses.
    CleanUp();
    Setup(*_gameData, _currencyDefinition);
}

void DistrictKeyContractBlueprintDisplay::Setup(const GameData& gameData, const Ref<Car>& carContext,
                                                const Ref<DistrictDefinition>& districtDefinition,
                                                const DistrictKeyContractData& districtKeyContractData) {
    // Found by district and key id, as one district may have several keys. The null resolver makes
    // SetupBase use its plain one.
    SetupBase(gameData, carContext,
              Existing(ContractOffer::For(*carContext, districtDefinition, districtKeyContractData.KeyId)), nullptr);
    ShowLevel(_levelText, _levelFormatted, districtKeyContractData.RequiredCarLevelIndex);
    ShowLevel(_requirementText, _requirementFormatted, districtKeyContractData.RequiredCarLevelIndex);
}
