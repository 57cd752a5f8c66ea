/*
 * Keeps a registry of JSON converters by C++ type, which Add fills and ResolveContract searches.
 */
#include "gamedata/json/QorvaneTypesJsonContractResolver.h"

#include <typeindex>

// Built on first use, so static initialisers in other files can add converters in whatever order
// they run. It is never deleted.
static auto& Converters() {
    static auto& converters = *new std::unordered_map<std::type_index, JsonConverter>;
    return converters;
}

// The first converter for a type stays. A second one changes nothing and returns false.
bool QorvaneTypesJsonContractResolver::Add(const std::type_info& type, JsonConverter converter) {
    return Converters().emplace(type, std::move(converter)).second;
}

bool QorvaneTypesJsonContractResolver::ResolveContract(const TypeTable& type, JsonConverter& converter) const {
    const auto found = Converters().find(*type.info);
    if (found == Converters().end()) return false;
    converter = found->second;
    return true;
}
