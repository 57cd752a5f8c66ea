// One thing that contracts, milestones, missions, item packs, district keys and mails grant.
#pragma once
#include <memory>

#include "foundation/Uuid.h"
#include "gamedata/currency/Currency.h"

// Declared only: CarDefinition.h reaches this header through the item packs, so including it here
// would close a circle.
class CarEarnableDefinition;
class CarDefinition;
class DistrictDefinition;

// Rewards of different kinds share one list through pointers to this base, hence the virtual
// destructor.
class RewardBase {
public:
    static constexpr TypeFamily Family{"type", "Reward"};
    virtual ~RewardBase() = default;
    FIELDS(RewardBase)

protected:
    // Protected, so that only a concrete kind of reward can be created.
    RewardBase() = default;
};
using RewardList = std::vector<std::shared_ptr<RewardBase>>;

class CurrencyReward final : public RewardBase {
public:
    ::CurrencyBundle CurrencyBundle;

    // Has to be asked for, because the constructor below suppresses the implicit one.
    CurrencyReward() = default;
    explicit CurrencyReward(::CurrencyBundle bundle) : CurrencyBundle(std::move(bundle)) {}
    FIELDS_OF_DERIVED(CurrencyReward, RewardBase, CurrencyBundle)
};

class CarXpReward final : public RewardBase {
public:
    std::int32_t Amount = 0;
    FIELDS_OF_DERIVED(CarXpReward, RewardBase, Amount)
};

class CarItemReward final : public RewardBase {
public:
    Ref<CarEarnableDefinition> ItemDefinition;
    FIELDS_OF_DERIVED(CarItemReward, RewardBase, ItemDefinition)
};

class CarReward final : public RewardBase {
public:
    // The leading colons name the type, since the member bears the same name.
    Ref<::CarDefinition> CarDefinition;
    std::int32_t StockColorIndex = 0;
    FIELDS_OF_DERIVED(CarReward, RewardBase, CarDefinition, StockColorIndex)
};

class DistrictKeyReward final : public RewardBase {
public:
    Ref<::DistrictDefinition> DistrictDefinition;
    Uuid KeyId;
    FIELDS_OF_DERIVED(DistrictKeyReward, RewardBase, DistrictDefinition, KeyId)
};

DESCRIBED_IN_SOURCE(RewardList);
