// The contracts of one car. Each that runs makes the next one cheaper.
#pragma once
#include "foundation/Percent.h"
#include "model/player/Contract.h"

class ContractsInfo final : public Object {
public:
    ContractsInfo(Ref<::Car> car, const ContractsInfoDto& dto);

    Event<Ref<ContractsInfo>> OnChange;
    Event<Ref<Contract>> OnContractAdded, OnContractRemoved;
    const Ref<::Car> Car;
    const std::vector<Ref<Contract>>& Contracts() const { return _contracts; }
    const CurrencyBundle& CurrentContractActivationCost() const { return _lastContractActivationCost; }
    Percent CurrentContractDiscount() const { return _currentContractDiscount; }

    Ref<ContractRace> GetContractRace(const Ref<RaceDefinition>& raceDefinition) const;
    Ref<ContractChallenge> GetContractChallenge(const Ref<ChallengeDefinition>& challengeDefinition) const;

    void SetData(const ContractsInfoDto& dto);
    void SetDataPartialAddContract(const ContractDto& dto);
    void SetDataPartialAddOrUpdateContract(const ContractDto& dto);
    void SetDataPartialRemoveContract(const std::string& contractId);

private:
    Contract& Add(const ContractDto& dto);
    bool UpdateContractActivationValues();  // whether the cost has changed

    std::vector<Ref<Contract>> _contracts;
    // Removed ones too: who still shows one may read it until the session ends.
    std::vector<Owned<Contract>> _allContracts;
    CurrencyBundle _lastContractActivationCost;
    Percent _currentContractDiscount;
    Ref<MetagameData> _metagameData;
};
