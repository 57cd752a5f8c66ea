/*
 * Names each key contract after its place in the list, so reordering them renames keys.
 */
#include "gamedata/activities/DistrictDefinition.h"

void DistrictDefinition::AfterRead() {
    int number = 0;
    for (auto& contract : KeyContracts) {
        contract.KeyId = fmt::format("{}_Key{}", GetId(), ++number);
        contract.ContractBlueprint.SourceId = "DistrictKey_" + contract.KeyId;
    }
}
