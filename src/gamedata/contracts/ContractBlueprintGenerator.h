// Makes the contract that earns a car item. Several items may share one.
#pragma once
#include "engine/assets/Asset.h"
#include "foundation/Percent.h"
#include "gamedata/contracts/StaticContractBlueprint.h"

class ContractBlueprintGenerator : public Asset {
public:
    // The progress says how far the car is through the levels that the contract serves.
    virtual StaticContractBlueprint Generate(const std::string& sourceId, Percent levelRangeProgress) = 0;
    FIELDS(ContractBlueprintGenerator)
};

// Always the same one.
class StaticContractBlueprintGenerator final : public ContractBlueprintGenerator {
public:
    StaticContractBlueprint Blueprint;

    StaticContractBlueprint Generate(const std::string& sourceId, Percent) override {
        auto copy = Blueprint;
        copy.SourceId = sourceId;
        return copy;
    }
    FIELDS_OF_DERIVED(StaticContractBlueprintGenerator, ContractBlueprintGenerator, Blueprint)
};
