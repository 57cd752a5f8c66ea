// The authored definitions as a version of them before or after these, in which some have made room for others.
#pragma once
#include <boost/json.hpp>
#include <set>

#include "gamedata/authoring/GameDatabaseReader.h"

namespace other_content {
inline void Replace(JsonValue& value, const std::set<std::string>& ids) {
    const auto isReplaced = [&](std::string_view text) { return ids.contains(std::string(text)); };
    if (auto* text = value.if_string(); text && isReplaced(*text)) *text += "_other";
    if (auto* list = value.if_array())
        for (auto& entry : *list) Replace(entry, ids);
    if (auto* members = value.if_object()) {
        boost::json::object replaced;
        for (auto& [name, member] : *members) {
            Replace(member, ids);
            replaced.emplace(std::string(name) + (isReplaced(name) ? "_other" : ""), std::move(member));
        }
        *members = std::move(replaced);
    }
}
}  // namespace other_content

inline std::vector<DefinitionDocument> OtherContent(const std::set<std::string>& replacedIds) {
    auto documents = GameDatabaseReader::DocumentsIn("content/definitions");
    for (auto& document : documents) other_content::Replace(document.Json, replacedIds);
    return documents;
}
