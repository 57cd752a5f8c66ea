// A player's cars as the game server sends them. Items and keys that are unknown here, from other content, are left
// out.
#pragma once
#include "foundation/ListUtility.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "gamedata/carbuild/CarBuild.h"
#include "gamedata/cars/CarDefinition.h"
#include "gamedata/progression/LevelProgressionPathDefinition.h"
#include "model/wire/ContractDto.h"

// A path that is unknown here can stay as a null reference: nothing in this struct drops it, so
// test it before use.
struct LevelInfoDto {
    Ref<LevelProgressionPathDefinition> ProgressionPathDefinition;
    std::int32_t LevelIndex = 0, CumulativeXp = 0;
    FIELDS(LevelInfoDto, ProgressionPathDefinition, LevelIndex, CumulativeXp)
};

struct DistrictAccessStateDto {
    Ref<::DistrictDefinition> DistrictDefinition;
    bool Unlocked = false;
    std::vector<std::string> EarnedKeyIds;

    // Drops ids that match no key contract of the district. If its contracts have the ids a and b,
    // a list of a and c becomes just a.
    void AfterRead() {
        const auto isUnknown = [this](const std::string& id) {
            return std::ranges::count(DistrictDefinition->KeyContracts, id, &DistrictKeyContractData::KeyId) == 0;
        };
        // Without a district there is nothing to compare with, and the lambda would follow a null
        // reference. CarDto and CarUpdatesDto leave out such an entry as a whole.
        if (DistrictDefinition) std::erase_if(EarnedKeyIds, isUnknown);
    }
    FIELDS(DistrictAccessStateDto, DistrictDefinition, Unlocked, EarnedKeyIds)
};

struct CarNewAlertsDto {
    Ref<::CarDefinition> CarDefinition;
    std::vector<Ref<EarnableDefinition>> NewEarnableDefinitions;

    // Tidies the items alone; an entry whose car is unknown is dropped by NewAlertsDto, which
    // holds the list.
    void AfterRead() { ListUtility::ClearNullEngineObjects(NewEarnableDefinitions); }
    FIELDS(CarNewAlertsDto, CarDefinition, NewEarnableDefinitions)
};

struct CarDto {
    Ref<::CarDefinition> CarDefinition;
    LevelInfoDto LevelInfo;
    ContractsInfoDto ContractsInfo;
    CarBuild Build;
    std::vector<Ref<CarEarnableDefinition>> EarnedDefinitions;
    std::vector<Ref<CarItemPackPurchaseDefinition>> PurchasedItemPackDefinitions;
    std::vector<DistrictAccessStateDto> DistrictAccessStates;

    void AfterRead() {
        ListUtility::ClearNullEngineObjects(EarnedDefinitions);
        ListUtility::ClearNullEngineObjects(PurchasedItemPackDefinitions);
        // An entry goes as a whole when its district is null, so code that runs later can follow
        // the reference.
        LeaveOutUnknown(DistrictAccessStates, &DistrictAccessStateDto::DistrictDefinition);
    }
    FIELDS(CarDto, CarDefinition, LevelInfo, ContractsInfo, Build, EarnedDefinitions, PurchasedItemPackDefinitions,
           DistrictAccessStates)
};

// Entries to replace or to add, and the ids of entries to remove.
template<class Data, class Reference>
struct ListUpdatesDto {
    // Each list is optional by itself, so an update can add without removing and the other way
    // round.
    std::optional<std::vector<Data>> Updated;
    std::optional<std::vector<Reference>> Removed;
    FIELDS(ListUpdatesDto, Updated, Removed)
};

// What has changed on one car.
struct CarUpdatesDto {
    Ref<::CarDefinition> CarDefinition;
    std::optional<CarDto> FullSync;  // always there for a new car
    std::optional<::CarBuild> CarBuild;
    std::optional<LevelInfoDto> LevelInfo;
    std::optional<CarNewAlertsDto> NewAlerts;
    std::optional<ContractsInfoDto> ContractsInfo;
    // Ids to remove come as strings, though ContractDto::Id is a Uuid.
    std::optional<ListUpdatesDto<ContractDto, std::string>> Contracts;
    std::optional<std::vector<Ref<CarEarnableDefinition>>> EarnedDefinitions;
    std::optional<std::vector<DistrictAccessStateDto>> DistrictAccessStates;

    // A part that was not sent is skipped, as an empty optional must not be followed. A list that
    // loses all its entries here stays present but empty, which still differs from one that was
    // not sent.
    void AfterRead() {
        if (EarnedDefinitions) ListUtility::ClearNullEngineObjects(*EarnedDefinitions);
        if (DistrictAccessStates) LeaveOutUnknown(*DistrictAccessStates, &DistrictAccessStateDto::DistrictDefinition);
    }
    FIELDS(CarUpdatesDto, CarDefinition, FullSync, CarBuild, LevelInfo, NewAlerts, ContractsInfo, Contracts,
           EarnedDefinitions, DistrictAccessStates)
};
