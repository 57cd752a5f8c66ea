// What has to be said of races and challenges before somebody can drive them.
#include <set>

#include "cooker/Checks.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/activities/ActivityCounters.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "gamedata/activities/RaceScoring.h"

namespace cook {
namespace {

// "type_sprint" is played by a SprintGameplayProcess.
bool IsPlayedBy(const RaceTypeDefinition& type, const Component& component) {
    // Cuts the ending off the component's type name and compares the rest in lower case with what
    // follows the first underscore of the type's id. An id without an underscore is compared
    // whole, since npos + 1 is 0.
    constexpr std::string_view Process = "GameplayProcess";
    const auto name = component.Type().name;
    const auto kind = type.GetId().substr(type.GetId().find('_') + 1);
    return name.ends_with(Process) && std::ranges::equal(name.substr(0, name.size() - Process.size()), kind, {},
                                                         [](char c) { return char(std::tolower(c)); });
}

// Gives an empty text when nothing is wrong. The missing RaceType has to be caught first, because
// the comparison below reads through it.
std::string ProblemOf(const RaceDefinition& race) {
    if (!race.RaceType) return "it has no RaceType";
    if (!Assets::Exists(race.RaceTemplate.Key)) return {};  // said of every reference
    const HeldAsset<Template> original(race.RaceTemplate.Key);
    const auto isPlayed = [&](const Component* component) { return IsPlayedBy(*race.RaceType, *component); };
    // One matching component at the root is enough.
    if (std::ranges::any_of(original->Root().Components(), isPlayed)) return {};
    return fmt::format("it is a {}, and {} is another kind of race", race.RaceType->GetId(), race.RaceTemplate.Key);
}

using Problems = std::function<void(const GameDatabaseElement&, const std::string&)>;

// Collects the kinds that scorings and counters point to, then goes through the kinds themselves.
// Elements are compared by address, so a copy with the same id would not count.
void CheckKinds(const Problems& add) {
    std::set<const GameDatabaseElement*> decided, counted;
    for (const auto& scoring : GameDatabase::GetAllElements<RaceScoring>()) decided.insert(scoring->RaceType.Get());
    for (const auto& counters : GameDatabase::GetAllElements<ActivityCounters>()) counted.insert(counters->Kind.Get());
    // Races and challenges both need counters, but only race types need a scoring, so this part is
    // shared.
    const auto needCounters = [&](const GameDatabaseElement& kind) {
        if (!counted.contains(&kind)) add(kind, "no ActivityCounters count it");
    };
    for (const auto& kind : GameDatabase::GetAllElements<RaceTypeDefinition>()) {
        if (!decided.contains(kind.Get())) add(*kind, "no RaceScoring says what decides it");
        needCounters(*kind);
    }
    for (const auto& kind : GameDatabase::GetAllElements<ChallengeTypeDefinition>()) needCounters(*kind);
}

// An activity counts as placed once any district lists it, among its races or its challenges.
void CheckActivities(const Problems& add) {
    std::set<const GameDatabaseElement*> placed;
    for (const auto& district : GameDatabase::GetAllElements<DistrictDefinition>()) {
        for (const auto& race : district->RaceDefinitions) placed.insert(race.Get());
        for (const auto& challenge : district->ChallengeDefinitions) placed.insert(challenge.Get());
    }
    for (const auto& activity : GameDatabase::GetAllElements<ActivityDefinition>()) {
        if (!placed.contains(activity.Get())) add(*activity, "it is in no district");
        // Exactly zero stands for having no place, so an activity put right at the world's origin
        // would be reported as well.
        if (activity->WorldLocation == Vec3{0}) add(*activity, "no district has a place for it");
    }
    for (const auto& race : GameDatabase::GetAllElements<RaceDefinition>())
        if (const auto problem = ProblemOf(*race); !problem.empty()) add(*race, problem);
}

// Setting this constant is what registers the check, before main runs. The definitions are
// therefore asked for inside the function, and without a loaded database nothing is reported.
const bool Known = AddCheck([](Findings& findings) {
    if (!GameDatabase::IsDatabaseLoaded()) return;
    // Holds findings by reference, so it may be used during this call but not kept.
    const Problems add = [&](const GameDatabaseElement& element, const std::string& problem) {
        findings.Add(GameDatabase::ContentKey, element.DisplayName() + ": " + problem);
    };
    CheckKinds(add);
    CheckActivities(add);
});

}  // namespace
}  // namespace cook
