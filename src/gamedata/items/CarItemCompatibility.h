// Which items fit a car, and how it gets each. Groups inherit from others, so that common items stand in one place.
#pragma once
#include "gamedata/contracts/StaticContractBlueprint.h"
#include "gamedata/currency/Currency.h"
#include "gamedata/items/EarnableDefinition.h"

enum class ItemAcquireMethod { RewardPool, Blackmarket, IncludedWithCarPurchase, Contract };
ENUM_NAMES(ItemAcquireMethod, RewardPool, Blackmarket, IncludedWithCarPurchase, Contract)

class CarItemCompatibility {
public:
    ItemAcquireMethod AcquireMethod = ItemAcquireMethod::Contract;
    std::int32_t RewardPoolInclusionCarLevelIndex = 0;
    CurrencyBundle BlackmarketCost;
    std::int32_t ContractCarLevelIndex = 0;
    StaticContractBlueprint ContractBlueprint;

    const Ref<CarEarnableDefinition>& Item() const { return _item; }
    void SetItem(Ref<CarEarnableDefinition> item);  // the contract's source goes with it
    std::string GetContractSourceId() const { return "CarItem_" + _item->GetId(); }

    void AfterRead() { SetItem(_item); }
    FIELDS(CarItemCompatibility, _item, AcquireMethod, RewardPoolInclusionCarLevelIndex, BlackmarketCost,
           ContractCarLevelIndex, ContractBlueprint)

private:
    Ref<CarEarnableDefinition> _item;
};

class CarItemCompatibilityGroup : public Asset {
public:
    // One entry for each item: the group's own before inherited ones, earlier groups before later ones.
    std::vector<const CarItemCompatibility*> GetAllCompatibilities() const;
    void GetAllCompatibilitiesNonAlloc(std::vector<const CarItemCompatibility*>& list) const;
    // This group and all that it inherits from, those first.
    std::vector<Ref<CarItemCompatibilityGroup>> GetAllCompatibilityGroups();
    void GetAllCompatibilityGroupsNonAlloc(std::vector<Ref<CarItemCompatibilityGroup>>& list);

    const std::vector<CarItemCompatibility>& DefineCompatibilities() const { return _defineCompatibilities; }
    const std::vector<Ref<CarItemCompatibilityGroup>>& InherittedCompatibilities() const {
        return _inherittedCompatibilities;
    }

    // For authors.
    void Define(std::vector<CarItemCompatibility> entries, std::vector<Ref<CarItemCompatibilityGroup>> inherited);
    void TakeContractsFromItems();
    void ConvertRewardPoolsToContract();

    FIELDS(CarItemCompatibilityGroup, _defineCompatibilities, _inherittedCompatibilities)

private:
    std::vector<CarItemCompatibility> _defineCompatibilities;
    std::vector<Ref<CarItemCompatibilityGroup>> _inherittedCompatibilities;
};
