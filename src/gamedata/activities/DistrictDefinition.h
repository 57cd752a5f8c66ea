// A part of the city, with its races and challenges. A car may enter when it has earned the district's keys.
#pragma once
#include "gamedata/activities/ChallengeDefinition.h"
#include "gamedata/activities/RaceDefinition.h"
#include "gamedata/contracts/StaticContractBlueprint.h"
#include "gamedata/items/EarnableDefinition.h"

class Texture;

// The part of the district's world that its picture on the map shows.
class DistrictMapCaptureData : public Asset {
public:
    Vec2 CaptureDistrictDimensions{0};  // metres along x and z
    Vec2 CaptureDistrictOrigin{0};      // the place that lies at the pivot of the picture
    FIELDS(DistrictMapCaptureData, CaptureDistrictDimensions, CaptureDistrictOrigin)
};

struct DistrictKeyContractData {
    std::string KeyId;  // "vesperfell_Key1"
    std::int32_t RequiredCarLevelIndex = 0;
    StaticContractBlueprint ContractBlueprint;
    RewardList AdditionalRewards;
    FIELDS(DistrictKeyContractData, KeyId, RequiredCarLevelIndex, ContractBlueprint, AdditionalRewards)
};

class DistrictDefinition : public PlayerEarnableDefinition {
public:
    AssetReference<Template> EnvironmentScene, MetaScene;
    std::vector<Ref<RaceDefinition>> RaceDefinitions;
    std::vector<Ref<ChallengeDefinition>> ChallengeDefinitions;
    Ref<DistrictMapCaptureData> CaptureData;
    OptionalLocalizedString Name;
    std::vector<DistrictKeyContractData> KeyContracts;
    Ref<LocalizedString> WorldMapFlavorText;
    AssetReference<Texture> WorldMapFlavorImage;

    bool AlwaysAccessible() const { return KeyContracts.empty(); }
    void AfterRead();  // numbers the keys
    FIELDS_OF_DERIVED(DistrictDefinition, PlayerEarnableDefinition, EnvironmentScene, MetaScene, RaceDefinitions,
                      ChallengeDefinitions, CaptureData, Name, KeyContracts, WorldMapFlavorText, WorldMapFlavorImage)
};
