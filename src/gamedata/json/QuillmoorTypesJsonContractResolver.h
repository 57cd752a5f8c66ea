// Definitions, identifiers, versions and percentages.
#pragma once
#include <atomic>

#include "gamedata/json/JsonContractResolverAsset.h"

class QuillmoorTypesJsonContractResolver final : public JsonContractResolverAsset {
public:
    void ModifyProperty(Property& property) const override;
    bool ResolveContract(const TypeTable& type, JsonConverter& converter) const override;

    // Whether elements may travel whose id is their guid.
    static void SetDbElementGuidIdsAllowed(bool isAllowed) { GuidIdsAllowed = isAllowed; }

private:
    static inline std::atomic<bool> GuidIdsAllowed = true;
    static JsonConverter GameDatabaseElementConvertor(const TypeTable& reference);
};
