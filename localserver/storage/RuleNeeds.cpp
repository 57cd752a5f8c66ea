#include "localserver/storage/RuleNeeds.h"

#include "gamedata/GameDatabase.h"
#include "gamedata/activities/ChallengeDefinition.h"
#include "gamedata/activities/RaceDefinition.h"

static bool IsSet(const TypeTable& type) {
    return std::ranges::any_of(type.bases, [](const auto& base) { return base().name.starts_with("EnumLike<"); });
}

static bool HasGap(const TypeTable& type, const void* value, bool mayBeEmpty) {
    if (type.kind == TypeKind::Reference) return !mayBeEmpty && !type.reference.get(value);
    if (type.kind != TypeKind::List || type.list.element().kind != TypeKind::Reference) return false;
    bool hasGap = false;
    type.list.each(value, [&](const void* entry) { hasGap |= !type.list.element().reference.get(entry); });
    return hasGap;
}

std::vector<std::string> FindRuleGaps() {
    std::vector<std::string> gaps;
    const auto add = [&](const GameDatabaseElement& element, std::string_view place) {
        gaps.push_back(element.GetId() + ": " + std::string(place) + " names nothing");
    };
    for (auto* element : GameDatabase::GetAllElements()) {
        const auto& type = *TypeRegistry::Find(typeid(*element));
        const bool isSet = IsSet(type);
        for (const auto& field : type.fields)
            if (HasGap(field.type(), field.in(type.fromObject(element)), !isSet)) add(*element, field.name);
    }
    for (const auto& race : GameDatabase::GetAllElementsNonAlloc<RaceDefinition>())
        if (!race->RaceType) add(*race, "RaceType");
    for (const auto& challenge : GameDatabase::GetAllElementsNonAlloc<ChallengeDefinition>())
        if (!challenge->ChallengeType()) add(*challenge, "ChallengeType");
    return gaps;
}
