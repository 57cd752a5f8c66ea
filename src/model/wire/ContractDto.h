// Contracts as the game server sends them.
#pragma once
#include "foundation/DateTime.h"
#include "gamedata/activities/ChallengeDefinition.h"
#include "gamedata/activities/RaceDefinition.h"
#include "gamedata/contracts/StaticContractBlueprint.h"

// Records of things that are unknown here, from newer content, are left out.
template<class Record, class Definition>
void LeaveOutUnknown(std::vector<Record>& records, Ref<Definition> Record::* definition) {
    // The member pointer says which reference decides, so one template serves races, challenges,
    // cars and more. The records that stay keep their order.
    std::erase_if(records, [&](const Record& record) { return !(record.*definition); });
}

// Rewards need their own version: they are held through a base class, and the definition to test
// depends on the kind of reward.
void LeaveOutUnknown(RewardList& rewards);

// Each enumerator is named again in ENUM_NAMES, here and for the enums below, so a new one goes
// into both lists.
enum class ContractType { Currency, Regular };
ENUM_NAMES(ContractType, Currency, Regular)
TRAVELS_BY_NAME(ContractType)
enum class ContractColor { Orange, Blue, Pink };
ENUM_NAMES(ContractColor, Orange, Blue, Pink)
TRAVELS_BY_NAME(ContractColor)
enum class ContractState { Active, ReadyToCollect, Completed, Failed };
ENUM_NAMES(ContractState, Active, ReadyToCollect, Completed, Failed)
TRAVELS_BY_NAME(ContractState)
enum class ContractFailureReason { None, Expired, SuddenDeath };
ENUM_NAMES(ContractFailureReason, None, Expired, SuddenDeath)
TRAVELS_BY_NAME(ContractFailureReason)

struct ContractRaceDto {
    Ref<::RaceDefinition> RaceDefinition;
    std::int32_t Attempts = 0;
    bool Completed = false;
    std::string EntryCode;  // bought; empty when none
    FIELDS(ContractRaceDto, RaceDefinition, Attempts, Completed, EntryCode)
};

struct ContractChallengeDto {
    Ref<::ChallengeDefinition> ChallengeDefinition;
    float Target = 0;
    bool Completed = false;
    std::int32_t Attempts = 0;
    FIELDS(ContractChallengeDto, ChallengeDefinition, Target, Completed, Attempts)
};

// Starts as an active currency contract that has not failed and has no expiry date, until its
// fields are read.
struct ContractDto {
    Uuid Id;
    std::string SourceId;
    ContractColor Color = ContractColor::Orange;
    ContractType Type = ContractType::Currency;
    ContractFeatures Features;
    DateTime ExpiresAt = NoDate;
    ContractState State = ContractState::Active;
    ContractFailureReason FailureReason = ContractFailureReason::None;
    std::vector<ContractRaceDto> Races;
    std::vector<ContractChallengeDto> Challenges;
    RewardList Rewards;

    // A contract with two races, one of them unknown, is left with one; it stays even when its
    // lists end up empty. The races and challenges that remain have a definition to follow.
    void AfterRead() {
        LeaveOutUnknown(Races, &ContractRaceDto::RaceDefinition);
        LeaveOutUnknown(Challenges, &ContractChallengeDto::ChallengeDefinition);
        LeaveOutUnknown(Rewards);
    }
    FIELDS(ContractDto, Id, SourceId, Color, Type, Features, ExpiresAt, State, FailureReason, Races, Challenges,
           Rewards)
};

struct ContractsInfoDto {
    std::vector<ContractDto> Contracts;
    FIELDS(ContractsInfoDto, Contracts)
};
