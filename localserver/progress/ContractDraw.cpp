#include "localserver/progress/ContractDraw.h"

#include "gamedata/GameDatabase.h"
#include "localserver/progress/Difficulty.h"
#include "model/DistrictUtilities.h"
#include "model/metagame/FirstContract.h"

namespace {

class Drawing {
public:
    Drawing(const Progress& progress, const CarDto& car)
        : _played(progress.Data().NewAlerts.PlayedActivityDefinitions) {
        for (const auto& access : car.DistrictAccessStates)
            if (access.Unlocked)
                for (const auto& activity :
                     DistrictUtilities::GetActivities<ActivityDefinition>(*access.DistrictDefinition)) {
                    const auto& needs = activity->ActivityPoolInclusionData;
                    if (!needs.HasCarLevelIndexRequirement || car.LevelInfo.LevelIndex >= needs.RequiredCarLevelIndex)
                        _pool.push_back(activity);
                }
        for (const auto& contract : car.ContractsInfo.Contracts) {
            for (const auto& race : contract.Races) _running.emplace_back(race.RaceDefinition);
            for (const auto& challenge : contract.Challenges) _running.emplace_back(challenge.ChallengeDefinition);
        }
    }

    // What must be in it comes first.
    template<class T>
    std::vector<Ref<T>> Take(int count, const std::vector<Ref<T>>& first) {
        std::vector<Ref<T>> taken;
        for (; int(taken.size()) < count; Choose(*taken.back())) {
            if (taken.size() < first.size()) {
                taken.push_back(first[taken.size()]);
                continue;
            }
            const auto choice = ChoiceOf<T>();
            if (choice.empty()) break;
            taken.push_back(choice[std::size_t(Random::Below(int(choice.size())))]);
        }
        return taken;
    }

private:
    void Choose(ActivityDefinition& activity) { _chosen.emplace_back(&activity); }

    template<class T>
    std::vector<Ref<T>> ChoiceOf() const {
        std::vector<Ref<T>> choice;
        for (const auto& activity : _pool)
            if (auto* fits = dynamic_cast<T*>(activity.Get()); fits && !Holds(_chosen, activity))
                choice.emplace_back(fits);
        const auto prefer = [&](auto isBetter) {
            auto better = choice;
            std::erase_if(better, [&](const auto& activity) { return !isBetter(*activity); });
            if (!better.empty()) choice = std::move(better);
        };
        const auto isNew = [&](const ActivityDefinition& activity) { return !Holds(_played, &activity); };
        prefer([&](const T& activity) { return !Holds(_running, &activity); });
        if (std::ranges::none_of(_chosen, [&](const auto& activity) { return isNew(*activity); })) prefer(isNew);
        const float apart = GameDatabase::First<MetagameData>().MinimumDistanceBetweenSelectedActivities;
        prefer([&](const T& activity) {
            return std::ranges::all_of(_chosen, [&](const auto& other) {
                return glm::distance(other->WorldLocation, activity.WorldLocation) >= apart;
            });
        });
        return choice;
    }
    static bool Holds(const auto& list, const auto& activity) { return ListUtility::IndexOf(list, activity) >= 0; }

    using Activities = std::vector<Ref<ActivityDefinition>>;
    const Activities& _played;
    Activities _pool, _running, _chosen;
};

ContractColor FirstFreeColour(const CarDto& car) {
    const auto isTaken = [&](ContractColor colour) {
        return std::ranges::find(car.ContractsInfo.Contracts, colour, &ContractDto::Color) !=
               car.ContractsInfo.Contracts.end();
    };
    for (const auto& [name, colour] : EnumNamesOf(ContractColor{}))
        if (!isTaken(ContractColor(colour))) return ContractColor(colour);
    return {};
}

}  // namespace

static std::chrono::minutes Lifetime() {
    return std::chrono::minutes(GameDatabase::First<MetagameData>().ContractsData.ContractExpireMinutes);
}
DateTime ContractDraw::SignedAt(const Contract& contract) { return contract.ExpiresAt - Lifetime(); }

ContractDto ContractDraw::Draw(const Progress& progress, const CarDto& car, const ContractOffer& offer,
                               ContractType type, DateTime now) {
    const auto& blueprint = offer.Blueprint;
    ContractDto contract;
    contract.Id = Uuid::Random();
    contract.SourceId = blueprint.SourceId;
    contract.Color = FirstFreeColour(car);
    contract.Type = type;
    contract.Features = blueprint.Features;
    contract.ExpiresAt = now + Lifetime();
    contract.Rewards = offer.Rewards;

    const auto& first = GameDatabase::First<FirstContract>();
    const bool isFirst = progress.Notes().ContractsStarted == 0;
    Drawing drawing(progress, car);
    for (const auto& race : drawing.Take(blueprint.Races, isFirst ? first.Races : decltype(first.Races){}))
        contract.Races.push_back({race});
    for (const auto& challenge :
         drawing.Take(blueprint.Challenges, isFirst ? first.Challenges : decltype(first.Challenges){}))
        contract.Challenges.push_back(
            {challenge, Difficulty::TargetOf(*challenge, car.Build, blueprint.Features.Difficulty)});
    return contract;
}
