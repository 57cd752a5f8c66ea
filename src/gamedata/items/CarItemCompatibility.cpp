/*
 * Flattens a group and the groups it inherits from into plain lists, and edits a group's own
 * entries for authors. Both list builders recurse through EachInherited, which hands each newly
 * reached group back to the calling lambda. The set of visited groups belongs to one call, so
 * nothing is remembered between queries. The authoring methods touch only the group's own entries,
 * not inherited ones.
 */
#include "gamedata/items/CarItemCompatibility.h"

#include <algorithm>
#include <unordered_set>

#include "engine/core/Log.h"
#include "foundation/ValueType.h"
#include "gamedata/contracts/ContractBlueprintGenerator.h"

void CarItemCompatibility::SetItem(Ref<CarEarnableDefinition> item) {
    _item = item;
    // The source id is built from the item's id, so it can only be formed when there is an item.
    // Clearing the item leaves the old SourceId standing.
    if (_item) ContractBlueprint.SourceId = GetContractSourceId();
}

// The groups below one, in the order of its list. One that was reached before is left out.
static void EachInherited(const CarItemCompatibilityGroup& group,
                          const std::vector<Ref<CarItemCompatibilityGroup>>& inherited,
                          std::unordered_set<const CarItemCompatibilityGroup*>& visited, const auto& visit) {
    for (const auto& below : inherited) {
        if (!below) continue;
        // The insert tests and marks in one step. The mark is set before the visit goes deeper, so
        // a path that leads back here stops instead of recursing without end.
        if (!visited.insert(below.Get()).second)
            Log::Error(fmt::format("Cyclical {} inheritance detected between {} and {}.", "CarItemCompatibilityGroup",
                                   group.DisplayName(), below->DisplayName()));
        else
            visit(*below);
    }
}

std::vector<const CarItemCompatibility*> CarItemCompatibilityGroup::GetAllCompatibilities() const {
    std::vector<const CarItemCompatibility*> list;
    GetAllCompatibilitiesNonAlloc(list);
    return list;
}

// Appends to the list without clearing it. The pointers lead into the groups' own vectors, so they
// hold only until those entries are replaced or the groups go away.
void CarItemCompatibilityGroup::GetAllCompatibilitiesNonAlloc(std::vector<const CarItemCompatibility*>& list) const {
    std::unordered_set<const CarItemCompatibilityGroup*> visited;
    std::unordered_set<const CarEarnableDefinition*> items;
    // The lambda takes itself as its first parameter, which lets it pass itself on as the visitor
    // and so recurse.
    const auto walk = [&](this const auto& walk, const CarItemCompatibilityGroup& group) -> void {
        // The first entry for an item wins. As own entries are read before inherited ones, a group
        // can override how a common item is acquired. Entries without an item share the null key,
        // so one of them at most gets through.
        for (const auto& entry : group._defineCompatibilities)
            if (items.insert(entry.Item().Get()).second) list.push_back(&entry);
        EachInherited(group, group._inherittedCompatibilities, visited, walk);
    };
    walk(*this);
}

std::vector<Ref<CarItemCompatibilityGroup>> CarItemCompatibilityGroup::GetAllCompatibilityGroups() {
    std::vector<Ref<CarItemCompatibilityGroup>> list;
    GetAllCompatibilityGroupsNonAlloc(list);
    return list;
}

void CarItemCompatibilityGroup::GetAllCompatibilityGroupsNonAlloc(std::vector<Ref<CarItemCompatibilityGroup>>& list) {
    std::unordered_set<const CarItemCompatibilityGroup*> visited;
    const auto walk = [&](this const auto& walk, CarItemCompatibilityGroup& group) -> void {
        // Descending before adding puts the inherited groups first: if A inherits B and C, and B
        // inherits D, the list reads D, B, C, A.
        EachInherited(group, group._inherittedCompatibilities, visited, walk);
        list.emplace_back(&group);
    };
    walk(*this);
}

void CarItemCompatibilityGroup::Define(std::vector<CarItemCompatibility> entries,
                                       std::vector<Ref<CarItemCompatibilityGroup>> inherited) {
    // Replaces the old entries, so pointers that GetAllCompatibilities gave out for this group no
    // longer hold.
    _defineCompatibilities = std::move(entries);
    _inherittedCompatibilities = std::move(inherited);
}

void CarItemCompatibilityGroup::TakeContractsFromItems() {
    for (auto& entry : _defineCompatibilities) {
        // GetContractSourceId reads the item's id, so entries without an item must be passed over
        // first. Those whose item has no generator keep their present blueprint.
        if (!entry.Item() || !entry.Item()->ContractBlueprintGenerator) continue;
        entry.ContractBlueprint =
            entry.Item()->ContractBlueprintGenerator->Generate(entry.GetContractSourceId(), Percent::Zero);
    }
}

void CarItemCompatibilityGroup::ConvertRewardPoolsToContract() {
    for (auto& entry : _defineCompatibilities) {
        if (entry.AcquireMethod != ItemAcquireMethod::RewardPool) continue;
        entry.AcquireMethod = ItemAcquireMethod::Contract;
        // The level moves along with the method, so the item stays tied to the same level of the
        // car. A second run finds no reward pool entries and changes nothing.
        entry.ContractCarLevelIndex = entry.RewardPoolInclusionCarLevelIndex;
    }
}
