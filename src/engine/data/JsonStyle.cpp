/*
 * Works out the contracts that both reading and writing follow, and words the errors for bad
 * syntax and bad shape. ContractOf builds a contract when a type is first asked for, together with
 * those of the types it refers to, and keeps it for later calls. The choices of names, converters
 * and discriminators come from the style's other methods.
 */
#include "engine/data/Json.h"

#include <mutex>

JsonSyntaxError::JsonSyntaxError(const std::string& message, std::size_t position)
    : std::runtime_error(message + " at position " + std::to_string(position)), position(position) {}

// The base class is set up first and still reads the parameter path, which is moved into the
// member only afterwards.
JsonShapeError::JsonShapeError(std::string path, const std::string& message)
    : std::runtime_error(path.empty() ? message : path + ": " + message), path(std::move(path)) {}

const JsonStyle::Contract& JsonStyle::ContractOf(const TypeTable& type) const {
    {
        // Known contracts need just the shared lock. Building holds the exclusive lock to the end,
        // so other threads do not see a half-built contract.
        const std::shared_lock lock(_mutex);
        if (const auto found = _contracts.find(&type); found != _contracts.end()) return *found->second;
    }
    // Types refer to themselves, so an unfinished contract must be findable: one thread builds at a time.
    const std::unique_lock lock(_mutex);
    const std::function<const Contract&(const TypeTable&)> build = [&](const TypeTable& table) -> const Contract& {
        auto& place = _contracts[&table];
        // Finds contracts that another thread finished between the two locks, and those still
        // being built further up in this recursion.
        if (place) return *place;
        place = std::make_unique<Contract>();
        // Refers to the contract on the heap, so it stays valid when nested builds add to the map.
        auto& contract = *place;
        contract.type = &table;
        contract.converter = ConverterOf(table);
        if (contract.converter) return contract;
        switch (table.kind) {
            case TypeKind::Enumeration:
                contract.byName = !table.names.empty() && IsWrittenByName(table);
                break;
            case TypeKind::List:
                contract.element = &build(table.list.element());
                break;
            case TypeKind::Map:
                contract.key = &build(table.map.key());
                contract.element = &build(table.map.value());
                break;
            case TypeKind::Owned:
            case TypeKind::Optional:
                contract.element = &build(table.holder.target());
                if (contract.element->discriminator.empty()) break;
                for (const auto* type : TypeRegistry::All()) {
                    if (type->make && type->IsA(*contract.element->type))
                        contract.family.emplace(DiscriminatorValue(*type), type);
                }
                break;
            case TypeKind::Record:
                // Set before the fields are built: if a record owns another of its own type, the
                // nested build reads this discriminator from the unfinished contract.
                contract.discriminator = DiscriminatorOf(table);
                contract.discriminatorValue = DiscriminatorValue(table);
                for (const auto& field : table.fields) {
                    if (!IsIgnored(table, field))
                        contract.members.push_back(
                            {&field, nullptr, MemberName(table, field), {}, &build(field.type())});
                }
                // Marks where fields end and properties begin; ReadMembers relies on this order.
                contract.fieldCount = contract.members.size();
                for (const auto& property : table.properties) {
                    contract.members.push_back(
                        {nullptr, &property, PropertyName(table, property), {}, &build(property.type())});
                }
                // Only now is the vector complete, so the addresses kept in byMemberName stay
                // good. Text asks for no contract and so does not touch the lock held here.
                for (auto& member : contract.members) {
                    JsonOutput quoted(*this);
                    quoted.Text(member.name);
                    member.quoted = quoted.Finish();
                    if (member.field) contract.byMemberName.emplace(member.name, &member);
                }
                break;
            default:
                break;
        }
        return contract;
    };
    return build(type);
}
