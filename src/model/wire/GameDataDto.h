// A player's whole progress, and changes of it, as the game server sends them.
#pragma once
#include "gamedata/cars/GarageDefinition.h"
#include "gamedata/progression/MilestoneDefinition.h"
#include "gamedata/progression/MissionDefinition.h"
#include "model/wire/CarDto.h"

// The active car and garage can be null when they are unknown here, as only the list of earned
// items is tidied.
struct PlayerDto {
    std::vector<Ref<EarnableDefinition>> EarnedDefinitions;
    Ref<CarDefinition> ActiveCarDefinition;
    Ref<GarageDefinition> ActiveGarageDefinition;

    void AfterRead() { ListUtility::ClearNullEngineObjects(EarnedDefinitions); }
    FIELDS(PlayerDto, EarnedDefinitions, ActiveCarDefinition, ActiveGarageDefinition)
};

struct WalletDto {
    ::CurrencyBundle CurrencyBundle;
    DateTime RacePassLastRefreshedAt = NoDate;
    FIELDS(WalletDto, CurrencyBundle, RacePassLastRefreshedAt)
};

struct TutorialDto {
    std::vector<Ref<TutorialStepDefinition>> CompleteStepDefinitions;

    void AfterRead() { ListUtility::ClearNullEngineObjects(CompleteStepDefinitions); }
    FIELDS(TutorialDto, CompleteStepDefinitions)
};

// GetOrCreateMilestone fills just the first member, so MilestoneDefinition has to stay first; a
// new milestone then starts at level index 0 with no progress.
struct MilestoneDto {
    Ref<::MilestoneDefinition> MilestoneDefinition;
    std::int32_t LevelIndex = 0, CumulativeProgress = 0;
    FIELDS(MilestoneDto, MilestoneDefinition, LevelIndex, CumulativeProgress)
};

struct MissionDto {
    Ref<::MissionDefinition> MissionDefinition;
    std::int32_t Current = 0, Target = 0;
    bool Collected = false;
    RewardList Rewards;

    // Tidies the rewards alone. A mission without a definition is dropped by the list that holds
    // it, in DailyMissionsDto or GameDataUpdate.
    void AfterRead() { LeaveOutUnknown(Rewards); }
    FIELDS(MissionDto, MissionDefinition, Current, Target, Collected, Rewards)
};

struct DailyMissionsDto {
    DateTime EndAt = NoDate;
    std::vector<MissionDto> Missions;

    void AfterRead() { LeaveOutUnknown(Missions, &MissionDto::MissionDefinition); }
    FIELDS(DailyMissionsDto, EndAt, Missions)
};

struct NewAlertsDto {
    std::vector<Ref<ActivityDefinition>> PlayedActivityDefinitions;
    std::vector<::CarNewAlertsDto> CarNewAlerts;

    // Looks through the list for the car and adds an entry without alerts if there is none. The
    // result refers into the vector, so a later call that adds another car can leave it dangling.
    CarNewAlertsDto& GetOrCreateCarNewAlerts(const Ref<CarDefinition>& carDefinition) {
        const auto found = std::ranges::find(CarNewAlerts, carDefinition, &CarNewAlertsDto::CarDefinition);
        return found == CarNewAlerts.end() ? CarNewAlerts.emplace_back(CarNewAlertsDto{carDefinition, {}}) : *found;
    }
    // An entry goes when its car is unknown, but stays when merely its list of new items has
    // become empty.
    void AfterRead() {
        ListUtility::ClearNullEngineObjects(PlayedActivityDefinitions);
        LeaveOutUnknown(CarNewAlerts, &CarNewAlertsDto::CarDefinition);
    }
    FIELDS(NewAlertsDto, PlayedActivityDefinitions, CarNewAlerts)
};

struct GameDataDto {
    PlayerDto Player;
    WalletDto Wallet;
    DailyMissionsDto DailyMissions;
    std::vector<MilestoneDto> Milestones;
    std::vector<CarDto> Cars;
    NewAlertsDto NewAlerts;
    TutorialDto Tutorial;

    // Works as GetOrCreateCarNewAlerts does, with the same limit: be done with the reference
    // before anything else is added to Milestones.
    MilestoneDto& GetOrCreateMilestone(const Ref<MilestoneDefinition>& milestoneDefinition) {
        const auto found = std::ranges::find(Milestones, milestoneDefinition, &MilestoneDto::MilestoneDefinition);
        return found == Milestones.end() ? Milestones.emplace_back(MilestoneDto{milestoneDefinition}) : *found;
    }
    // Inside this class the method's name hides the free functions, hence the leading :: on both
    // calls. Without it they would not compile.
    void LeaveOutUnknown() {
        ::LeaveOutUnknown(Milestones, &MilestoneDto::MilestoneDefinition);
        ::LeaveOutUnknown(Cars, &CarDto::CarDefinition);
    }
    void AfterRead() { LeaveOutUnknown(); }
    FIELDS(GameDataDto, Player, Wallet, DailyMissions, Milestones, Cars, NewAlerts, Tutorial)
};

// Only what changed is there.
struct GameDataUpdate {
    std::optional<PlayerDto> UpdatedPlayer;
    std::optional<TutorialDto> UpdatedTutorial;
    std::optional<WalletDto> UpdatedWallet;
    std::optional<NewAlertsDto> UpdatedNewAlerts;
    std::optional<DailyMissionsDto> UpdatedDailyMissions;
    std::optional<std::vector<CarUpdatesDto>> UpdatedCars;
    std::optional<std::vector<MilestoneDto>> UpdatedMilestones;
    std::optional<ListUpdatesDto<MissionDto, std::string>> Missions;
    // Tidies the lists held directly here. The player, tutorial, alerts and daily missions have an
    // AfterRead of their own, and the wallet has none.
    void AfterRead() {
        if (UpdatedCars) LeaveOutUnknown(*UpdatedCars, &CarUpdatesDto::CarDefinition);
        if (UpdatedMilestones) LeaveOutUnknown(*UpdatedMilestones, &MilestoneDto::MilestoneDefinition);
        // Both the update and its list can be absent, so both are tested. The ids in Removed are
        // left as they are, known here or not.
        if (Missions && Missions->Updated) LeaveOutUnknown(*Missions->Updated, &MissionDto::MissionDefinition);
    }
    FIELDS(GameDataUpdate, UpdatedPlayer, UpdatedTutorial, UpdatedWallet, UpdatedNewAlerts, UpdatedDailyMissions,
           UpdatedCars, UpdatedMilestones, Missions)
};

// Goes with the DESCRIBE lines in GameDataDto.cpp; a type listed here needs one there.
DESCRIBED_IN_SOURCE(GameDataDto);
DESCRIBED_IN_SOURCE(GameDataUpdate);
