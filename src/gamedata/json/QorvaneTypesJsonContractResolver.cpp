#include "gamedata/json/QorvaneTypesJsonContractResolver.h"

#include <algorithm>
#include <array>
#include <typeindex>

static auto& Converters() {
    static auto& converters = *new std::unordered_map<std::type_index, JsonConverter>;
    return converters;
}

bool QorvaneTypesJsonContractResolver::Add(const std::type_info& type, JsonConverter converter) {
    return Converters().emplace(type, std::move(converter)).second;
}

bool QorvaneTypesJsonContractResolver::ResolveContract(const TypeTable& type, JsonConverter& converter) const {
    const auto found = Converters().find(*type.info);
    if (found == Converters().end()) return false;
    converter = found->second;
    return true;
}

bool QorvaneTypesJsonContractResolver::IsWrittenByName(const TypeTable& enumeration) const {
    static constexpr auto byName = std::to_array<std::string_view>(
        {"CheatReportContext", "ContractColor", "ContractDifficulty", "ContractFailureReason", "ContractState",
         "ContractType", "LobbyJoinResultType", "StartLinePosition", "SystemMessageType", "UsernameValidationResult",
         "CarBadgeLocation"});
    return std::ranges::find(byName, enumeration.name) != byName.end();
}
