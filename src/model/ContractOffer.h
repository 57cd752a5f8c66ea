// A contract that a car may sign: for an item, for money, or for the key to a district.
//
// Each can run once at a time. Items and keys wait for the car's level and are earned once; money is offered to who has
// little of it. The more contracts run, the less the next one costs, and some are free.
#pragma once
#include "model/Refusal.h"
#include "model/player/GameData.h"

struct ContractOffer {
    StaticContractBlueprint Blueprint;
    RewardList Rewards;
    bool IsEarned = false;
    bool IsRunning = false;
    bool IsLocked = false;  // by the car's level, or by a full wallet

    // None where the car gets no such thing by contract.
    static std::optional<ContractOffer> For(const Car& car, const Ref<CarEarnableDefinition>& item);
    static std::optional<ContractOffer> For(const Car& car, const Ref<CurrencyDefinition>& currency,
                                            const Wallet& wallet);
    static std::optional<ContractOffer> For(const Car& car, const Ref<DistrictDefinition>& district,
                                            std::string_view keyId);

    static bool AreSlotsFull(const Car& car);
    static bool HasPlenty(const Wallet& wallet, const Ref<CurrencyDefinition>& currency);  // it waits until it is less

    CurrencyBundle CostFor(const Car& car) const;
    std::optional<Refusal> WhyNot(const Car& car, const Wallet& wallet) const;
};
