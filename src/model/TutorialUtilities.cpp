/*
 * Answers what a new player should be shown next, from the tutorial steps completed and the
 * contracts of a car. Nothing is kept between calls: each answer is worked out afresh from the
 * arguments and the game database.
 */
#include "model/TutorialUtilities.h"

#include <array>

#include "foundation/ListUtility.h"
#include "gamedata/GameDatabase.h"

bool TutorialUtilities::IsDue(const GameData& gameData, const Ref<TutorialStepDefinition>& lesson,
                              const AssetReference<Template>& process) {
    return gameData.Tutorial().NeedsToCompleteStep(lesson) && Assets::Exists(process.Key);
}

// The first race of each kind begins with its help.
bool TutorialUtilities::HasRaced(const GameData& gameData) {
    return std::ranges::any_of(GameDatabase::GetAllElements<RaceTypeDefinition>(), [&](const auto& type) {
        // One completed step is enough, whichever race type it belongs to; a negative index means
        // not found.
        return ListUtility::IndexOf(gameData.Tutorial().CompletedSteps(), type->InstructionsTutorialStep) >= 0;
    });
}

Ref<ContractRace> TutorialUtilities::SelectRaceForTutorial(const Car& car) {
    const auto& types = GameDatabase::First<RaceTypes>();
    // The place in this array is the rank: Sprint 0, Circuit 1, DriftSprint 2, DriftAttack 3.
    // Another race type gets 4, the array's size, so it comes last but can still be chosen.
    const std::array easiestFirst{types.Sprint, types.Circuit, types.DriftSprint, types.DriftAttack};
    std::vector<Ref<ContractRace>> races;
    for (const auto& contract : car.ContractsInfo().Contracts())
        if (!contract->IsPastExpireTime())
            for (const auto& race : contract->Races()) races.emplace_back(race.get());
    races = ListUtility::OrderBy(std::move(races), [&](const Ref<ContractRace>& race) {
        const int place = ListUtility::IndexOf(easiestFirst, race->RaceDefinition->RaceType);
        return place < 0 ? int(easiestFirst.size()) : place;
    });
    return races.empty() ? Ref<ContractRace>() : races.front();
}
