/*
 * Builds the progress a player starts with, draws the missions of a day, and brings earlier
 * progress in line with the present content and clock. Changes to an existing player go through
 * the Change and Replace methods of Progress, so that they are written and told. The drawing of
 * missions looks at the player's open contracts, by way of CanBeDone and Activities.
 */
#include "localserver/progress/NewPlayer.h"

#include "gamedata/GameDatabase.h"
#include "gamedata/activities/ActivityCounters.h"

Progress NewPlayer(DateTime now) {
    const auto& metagame = GameDatabase::First<MetagameData>();
    GameDataDto data;
    data.Wallet = {metagame.StartingCurrency, now};
    // There are no cars yet and so no open contracts: of the missions drawn by chance, those about
    // activities drop out if their target is above 0.
    data.DailyMissions = DrawDailyMissions(data, now);
    for (const auto& milestone : GameDatabase::First<MilestoneTypes>()) data.GetOrCreateMilestone(milestone);
    return Progress(std::move(data), {.CountedUntil = now});
}

bool AddMissingDistricts(CarDto& car) {
    const auto before = car.DistrictAccessStates.size();
    for (const auto& district : GameDatabase::GetAllElementsNonAlloc<DistrictDefinition>())
        if (std::ranges::find(car.DistrictAccessStates, district, &DistrictAccessStateDto::DistrictDefinition) ==
            car.DistrictAccessStates.end())
            car.DistrictAccessStates.push_back({district, district->AlwaysAccessible(), {}});
    return car.DistrictAccessStates.size() > before;
}

void CatchUpWithContent(Progress& progress) {
    // Each car is completed as a copy first, so that ChangeCar marks only those cars that did lack
    // a district.
    for (const auto& car : std::vector(progress.Data().Cars))
        if (auto complete = car; AddMissingDistricts(complete)) progress.ChangeCar(car.CarDefinition) = complete;
    for (const auto& milestone : GameDatabase::First<MilestoneTypes>()) {
        const auto& known = progress.Data().Milestones;
        if (std::ranges::find(known, milestone, &MilestoneDto::MilestoneDefinition) == known.end())
            progress.ChangeMilestone(milestone);
    }
}

void MendTimes(Progress& progress, DateTime now) {
    const auto& data = progress.Data();
    // With a time in the future, RegeneratePasses would count less than one interval and give
    // nothing until the clock had caught up.
    if (data.Wallet.RacePassLastRefreshedAt > now) progress.ChangeWallet().RacePassLastRefreshedAt = now;
    // Missions end at the next midnight, at most a day after they are drawn. An end further off
    // than that must come from a clock that was ahead.
    if (data.DailyMissions.EndAt > now + std::chrono::days(1)) progress.ReplaceMissions().EndAt = now;
}

// How many are still to do in contracts.
static int Activities(const GameDataDto& data, const Ref<GameDatabaseElement>& kind) {
    int open = 0;
    for (const auto& car : data.Cars)
        for (const auto& contract : car.ContractsInfo.Contracts) {
            if (contract.State != ContractState::Active) continue;
            for (const auto& race : contract.Races) open += !race.Completed && race.RaceDefinition->RaceType == kind;
            for (const auto& challenge : contract.Challenges)
                open += !challenge.Completed && challenge.ChallengeDefinition->ChallengeType() == kind;
        }
    return open;
}

static bool CanBeDone(const MissionDefinition& mission, const GameDataDto& data) {
    bool isAboutActivities = false;
    int open = 0;
    for (const auto& counters : GameDatabase::GetAllElementsNonAlloc<ActivityCounters>()) {
        if (ListUtility::IndexOf(counters->Won, mission.Trackable) < 0) continue;
        isAboutActivities = true;
        // A trackable may stand in the counters of several kinds; their open activities add up.
        // With 1 open of one kind and 2 of another, a target of 3 can be reached, one of 4 can't.
        open += Activities(data, counters->Kind);
    }
    return !isAboutActivities || open >= mission.Target;
}

DailyMissionsDto DrawDailyMissions(const GameDataDto& data, DateTime now) {
    const auto& metagame = GameDatabase::First<MetagameData>();
    auto missions = metagame.GuaranteedDailyMissions;
    std::vector<Ref<MissionDefinition>> others;
    for (const auto& mission : GameDatabase::GetAllElementsNonAlloc<MissionDefinition>())
        if (!mission->Disabled && ListUtility::IndexOf(missions, mission) < 0 && CanBeDone(*mission, data))
            others.push_back(mission);
    ListUtility::Shuffle(others);
    // The guaranteed missions all stay, even if they exceed the number for a day. With 1
    // guaranteed and 3 wanted, two come from the end of the shuffled list, or fewer if it runs
    // out.
    while (int(missions.size()) < metagame.NumberOfDailyMissions && !others.empty()) {
        missions.push_back(others.back());
        others.pop_back();
    }
    // Drawn at 15:00, the missions last nine hours; drawn exactly at midnight, a full day.
    DailyMissionsDto day{std::chrono::floor<std::chrono::days>(now) + std::chrono::days(1), {}};
    for (const auto& mission : missions)
        day.Missions.push_back({mission, 0, mission->Target, false, mission->Rewards()});
    return day;
}
