// Colours, places and rotations: objects of their components. What such an object lacks is 1 in a colour, 0 elsewhere,
// whatever stood there before.
#pragma once
#include "gamedata/json/JsonContractResolverAsset.h"

class EngineTypesJsonContractResolver final : public JsonContractResolverAsset {
public:
    bool ResolveContract(const TypeTable& type, JsonConverter& converter) const override;
};
