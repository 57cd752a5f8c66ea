/*
 * Builds the offer of a contract for a car item, a currency or a district key, and then says
 * whether the car may sign it. Each For returns nothing if the source has no such contract;
 * otherwise it gathers blueprint and rewards and works out the three flags from the car and, for
 * currencies, the wallet. WhyNot later reads those flags but asks for slots and cost afresh, so an
 * offer that is kept while contracts change can hold outdated flags.
 */
#include "model/ContractOffer.h"

#include "gamedata/GameDatabase.h"
#include "gamedata/items/CarItems.h"

// Contracts are matched by the SourceId of their blueprint, so two offers that share one count as
// the same running contract.
static bool IsRunningFor(const Car& car, const std::string& sourceId) {
    return std::ranges::any_of(car.ContractsInfo().Contracts(),
                               [&](const auto& contract) { return contract->SourceId == sourceId; });
}

std::optional<ContractOffer> ContractOffer::For(const Car& car, const Ref<CarEarnableDefinition>& item) {
    const auto* entry = CarItems::GetItemCompatibility(*car.CarDefinition, item);
    // An item can fit the car and still be acquired in another way; then there is no contract to
    // offer.
    if (!entry || entry->AcquireMethod != ItemAcquireMethod::Contract) return {};
    const auto reward = std::make_shared<CarItemReward>();
    reward->ItemDefinition = item;
    const auto xp = std::make_shared<CarXpReward>();
    xp->Amount = GameDatabase::First<MetagameData>().ContractsData.XpPerRegularContract;
    return ContractOffer{entry->ContractBlueprint,
                         {reward, xp},
                         car.HasEarned(item),
                         IsRunningFor(car, entry->ContractBlueprint.SourceId),
                         car.LevelInfo().LevelIndex() < entry->ContractCarLevelIndex};
}

std::optional<ContractOffer> ContractOffer::For(const Car& car, const Ref<CurrencyDefinition>& currency,
                                                const Wallet& wallet) {
    if (!currency->CanEarnViaContract) return {};
    const auto& data = currency->ContractData;
    // Money is never marked as earned, so the same contract can be offered again. What locks it is
    // the wallet.
    return ContractOffer{data.ContractBlueprint,
                         {std::make_shared<CurrencyReward>(currency->CreateBundle(data.AmountRewarded))},
                         false,
                         IsRunningFor(car, data.ContractBlueprint.SourceId),
                         HasPlenty(wallet, currency)};
}

std::optional<ContractOffer> ContractOffer::For(const Car& car, const Ref<DistrictDefinition>& district,
                                                std::string_view keyId) {
    const auto& keys = district->KeyContracts;
    const auto key = std::ranges::find(keys, keyId, &DistrictKeyContractData::KeyId);
    if (key == keys.end()) return {};
    const auto reward = std::make_shared<DistrictKeyReward>();
    reward->DistrictDefinition = district;
    reward->KeyId = key->KeyId;
    RewardList rewards{reward};
    rewards.insert(rewards.end(), key->AdditionalRewards.begin(), key->AdditionalRewards.end());
    // The district must match as well as the key: an equal KeyId earned in another district does
    // not count.
    const auto isEarned = std::ranges::any_of(car.DistrictAccessStates(), [&](const auto& state) {
        return state->DistrictDefinition == district && ListUtility::IndexOf(state->EarnedKeyIds(), key->KeyId) >= 0;
    });
    // Locked means strictly below the required level: at 5, a car with level index 4 is locked and
    // one with 5 is not.
    return ContractOffer{key->ContractBlueprint, std::move(rewards), isEarned,
                         IsRunningFor(car, key->ContractBlueprint.SourceId),
                         car.LevelInfo().LevelIndex() < key->RequiredCarLevelIndex};
}

bool ContractOffer::AreSlotsFull(const Car& car) {
    return int(car.ContractsInfo().Contracts().size()) >=
           GameDatabase::First<MetagameData>().ContractsData.MaxContracts;
}

bool ContractOffer::HasPlenty(const Wallet& wallet, const Ref<CurrencyDefinition>& currency) {
    // Reaching the maximum is enough: at 1000, a wallet with 1000 has plenty and one with 999 does
    // not.
    return wallet.CurrencyBundle().AmountOf(currency) >= currency->ContractData.MaxAmountInWallet;
}

CurrencyBundle ContractOffer::CostFor(const Car& car) const {
    return Blueprint.Features.FreeActivation ? CurrencyBundle{} : car.ContractsInfo().CurrentContractActivationCost();
}

std::optional<Refusal> ContractOffer::WhyNot(const Car& car, const Wallet& wallet) const {
    // The order decides what the player is told. A running contract is reported as AlreadyOwned
    // before the slots are counted, although it fills one of them itself.
    if (IsEarned || IsRunning) return Refusal{Refusal::AlreadyOwned};
    if (AreSlotsFull(car)) return Refusal{Refusal::SlotsFull};
    if (IsLocked) return Refusal{Refusal::RequirementsNotMet};
    if (!wallet.CanAfford(CostFor(car))) return Refusal{Refusal::InsufficientFunds};
    return {};
}
