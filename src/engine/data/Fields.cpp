/*
 * Keeps registered type tables for lookup by name or by type, and instantiates the common
 * descriptions that the header declares extern.
 */
#include "engine/data/Fields.h"

#include <algorithm>
#include <typeindex>

DESCRIBE(bool);
DESCRIBE(std::int32_t);
DESCRIBE(float);
DESCRIBE(std::string);
DESCRIBE(std::vector<std::string>);
DESCRIBE(Vec2);
DESCRIBE(Vec3);
DESCRIBE(Colour);

namespace {
struct Registry {
    std::unordered_map<std::string_view, const TypeTable*> byName;
    std::unordered_map<std::type_index, const TypeTable*> byType;
    std::vector<const TypeTable*> all;
};
// Made on first use, because REGISTER_TYPE calls Add while statics are still being initialised;
// never destroyed, so lookups at exit still work.
Registry& TheRegistry() {
    static auto& registry = *new Registry;
    return registry;
}
}  // namespace

bool TypeTable::IsA(const TypeTable& other) const {
    // No recursion needed: FIELDS_OF_DERIVED also lists the base's own bases. Type infos are
    // compared, not addresses, since a registered table is a copy of TableOf's.
    return *info == *other.info || std::ranges::any_of(bases, [&](auto base) { return *base().info == *other.info; });
}

void TypeRegistry::Add(const TypeTable& table) {
    auto& registry = TheRegistry();
    if (!registry.byType.emplace(*table.info, &table).second) return;
    // If two types share a name, it keeps finding the first; the second is still in byType and
    // all.
    registry.byName.emplace(table.name, &table);
    registry.all.push_back(&table);
}

const TypeTable* TypeRegistry::Find(std::string_view name) {
    const auto& types = TheRegistry().byName;
    const auto found = types.find(name);
    return found == types.end() ? nullptr : found->second;
}

const TypeTable* TypeRegistry::Find(const std::type_info& type) {
    const auto& types = TheRegistry().byType;
    const auto found = types.find(type);
    return found == types.end() ? nullptr : found->second;
}

const std::vector<const TypeTable*>& TypeRegistry::All() { return TheRegistry().all; }
