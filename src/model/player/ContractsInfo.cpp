/*
 * Holds the contracts of a car and prices the next activation by how many are running. Whole lists
 * and partial updates go through the same add, update and remove steps, which refresh the price
 * before OnChange is raised. _contracts lists the current contracts, while _allContracts owns them
 * and keeps removed ones alive, so a Ref given to an event handler stays valid.
 */
#include "model/player/ContractsInfo.h"

#include "gamedata/GameDatabase.h"

ContractsInfo::ContractsInfo(Ref<::Car> car, const ContractsInfoDto& dto)
    : Car(car), _metagameData(&GameDatabase::First<MetagameData>()) {
    for (const auto& contract : dto.Contracts) Add(contract);
}

Contract& ContractsInfo::Add(const ContractDto& dto) {
    auto& contract = *_allContracts.emplace_back(MakeOwned<Contract>(Car, dto));
    _contracts.emplace_back(&contract);
    // A removed contract still exists and may still raise OnChange; this check keeps it from being
    // reported as a change of the current list.
    contract.OnChange.Add(this, [this](const Ref<Contract>& changed) {
        if (std::ranges::find(_contracts, changed) == _contracts.end()) return;
        UpdateContractActivationValues();
        OnChange(this);
    });
    return contract;
}

bool ContractsInfo::UpdateContractActivationValues() {
    const auto& data = _metagameData->ContractsData;
    const auto count = std::ranges::count_if(_contracts, [](const auto& contract) {
        return contract->State() == ContractState::Active && !contract->Features.FreeActivation;
    });
    // With a base cost of 100, a discount of 20 and two counted contracts, the cost is 60 and the
    // discount 100% - 60% = 40%. With five, nothing is left to pay and the discount is 100%.
    // Contracts with FreeActivation do not lower the price.
    auto cost = data.ContractBaseCost - data.DiscountPerActiveContract * float(count);
    cost.ClearNegativeParts();
    if (cost.IsEmptyOrZero()) {
        _currentContractDiscount = Percent::OneHundred;
    } else {
        // The first currency in the remaining cost alone decides the percentage. A base amount of
        // zero is caught because it would be the divisor.
        const auto& part = *cost.begin();
        const auto full = data.ContractBaseCost.AmountOf(part.CurrencyDefinition);
        _currentContractDiscount =
            full == 0 ? Percent::Zero : Percent::OneHundred - Percent::OfTotal(float(part.Amount), float(full));
    }
    const bool isNew = !cost.HasSameContents(_lastContractActivationCost);
    _lastContractActivationCost = std::move(cost);
    return isNew;
}

void ContractsInfo::SetData(const ContractsInfoDto& dto) {
    bool isNew = false;
    // Walks backwards by index, because a removal erases from the vector being walked.
    for (auto i = _contracts.size(); i-- > 0;) {
        const auto id = _contracts[i]->Id;
        if (std::ranges::find(dto.Contracts, id, &ContractDto::Id) != dto.Contracts.end()) continue;
        SetDataPartialRemoveContract(id);
        isNew = true;
    }
    for (const auto& record : dto.Contracts) SetDataPartialAddOrUpdateContract(record);
    if (UpdateContractActivationValues() || isNew) OnChange(this);
}

// Does not look for a contract with the same Id; where one may exist,
// SetDataPartialAddOrUpdateContract has to be used.
void ContractsInfo::SetDataPartialAddContract(const ContractDto& dto) {
    auto& contract = Add(dto);
    OnContractAdded(&contract);
    UpdateContractActivationValues();
    OnChange(this);
}

// The update runs on a copy of the Ref: SetData raises events, and a handler that changes
// _contracts would invalidate the iterator.
void ContractsInfo::SetDataPartialAddOrUpdateContract(const ContractDto& dto) {
    const auto known = std::ranges::find(_contracts, dto.Id, [](const auto& contract) { return contract->Id; });
    if (known == _contracts.end())
        SetDataPartialAddContract(dto);
    else
        Ref(*known)->SetData(dto);
}

void ContractsInfo::SetDataPartialRemoveContract(const std::string& contractId) {
    const auto found =
        std::ranges::find(_contracts, contractId, [](const auto& contract) { return contract->Id.Id(); });
    if (found == _contracts.end()) return;
    // Copied before the erase invalidates the iterator. Handlers of OnContractRemoved already see
    // the list without it.
    const auto contract = *found;
    _contracts.erase(found);
    OnContractRemoved(contract);
    UpdateContractActivationValues();
    OnChange(this);
}

Ref<ContractRace> ContractsInfo::GetContractRace(const Ref<RaceDefinition>& raceDefinition) const {
    for (const auto& contract : _contracts)
        for (const auto& race : contract->Races())
            if (race->RaceDefinition == raceDefinition) return race.get();
    return {};
}

Ref<ContractChallenge> ContractsInfo::GetContractChallenge(const Ref<ChallengeDefinition>& challengeDefinition) const {
    for (const auto& contract : _contracts)
        for (const auto& challenge : contract->Challenges())
            if (challenge->ChallengeDefinition == challengeDefinition) return challenge.get();
    return {};
}
