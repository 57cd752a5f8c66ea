// The definitions and rewards that content can name.
#include "gamedata/activities/ActivityCounters.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "gamedata/activities/DriveTime.h"
#include "gamedata/activities/RaceScoring.h"
#include "gamedata/carbuild/CarBuildDefaults.h"
#include "gamedata/cars/AccessRestrictionLocalisations.h"
#include "gamedata/cars/CarDealerDefinition.h"
#include "gamedata/cars/GarageDefinition.h"
#include "gamedata/contracts/RandomContractBlueprintGenerator.h"
#include "gamedata/currency/Currency.h"
#include "gamedata/progression/LevelProgressionPathDefinition.h"
#include "gamedata/progression/MilestoneDefinition.h"
#include "gamedata/progression/MissionDefinition.h"
#include "gamedata/progression/NotificationCategoryDefinition.h"
#include "gamedata/texts/NewsFeed.h"
#include "gamedata/texts/QvrRestApiErrorTypes.h"
#include "gamedata/tricks/TrickTypes.h"

// A new reward or definition needs its own line here as well as its header.
REGISTER_TYPE(CurrencyReward);
REGISTER_TYPE(CarXpReward);
REGISTER_TYPE(CarItemReward);
REGISTER_TYPE(CarReward);
REGISTER_TYPE(DistrictKeyReward);

REGISTER_TYPE(CurrencyDefinition);
// A set derived from EnumLike must be registered, because AfterRead looks up the set's own type
// and goes through the fields it finds there. The type of its members must be registered too: a
// place whose target type is not found is left out of All().
REGISTER_TYPE(CurrencyTypes);
REGISTER_TYPE(StaticContractBlueprintGenerator);
REGISTER_TYPE(RandomContractBlueprintGenerator);

REGISTER_TYPE(CompanyDefinition);
REGISTER_TYPE(TierDefinition);
// The registered name is also what DisplayName puts in brackets, as in "nibbet (CarDefinition)".
REGISTER_TYPE(CarDefinition);
REGISTER_TYPE(CarDealerDefinition);
REGISTER_TYPE(GarageDefinition);
REGISTER_TYPE(CarItemPackPurchaseDefinition);
REGISTER_TYPE(CarItemCompatibilityGroup);
REGISTER_TYPE(AccessRestrictionLocalisations);
REGISTER_TYPE(CarBuildDefaults);

REGISTER_TYPE(SlotDefinition);
REGISTER_TYPE(ModDefinition);
REGISTER_TYPE(UpgradeDefinition);
REGISTER_TYPE(WheelDefinition);
REGISTER_TYPE(TireDefinition);
REGISTER_TYPE(PaintFinishDefinition);
REGISTER_TYPE(BodyPaintFinishTypes);
// The order of a set and its members' definition does not matter to AfterRead, which looks both up
// when it runs.
REGISTER_TYPE(WheelPaintFinishTypes);
REGISTER_TYPE(CamberDefinition);
REGISTER_TYPE(CamberTypes);
REGISTER_TYPE(SuspensionDefinition);
REGISTER_TYPE(SuspensionTypes);
REGISTER_TYPE(NeonLayoutDefinition);
REGISTER_TYPE(NeonPulseStyleDefinition);
REGISTER_TYPE(NeonDualColorStyleDefinition);
REGISTER_TYPE(DecalDefinition);
REGISTER_TYPE(DecalPackDefinition);
REGISTER_TYPE(DecalCategoryMetadataList);

REGISTER_TYPE(RaceTypeDefinition);
REGISTER_TYPE(RaceTypes);
REGISTER_TYPE(RaceDefinition);
// GameDatabase::First and the typed lists pick elements with dynamic_cast, so finding one by its
// C++ type does not depend on its line here.
REGISTER_TYPE(RaceScoring);
REGISTER_TYPE(ActivityCounters);
REGISTER_TYPE(ChallengeTypeDefinition);
REGISTER_TYPE(ChallengeTypes);
REGISTER_TYPE(ChallengeFailureDefinition);
REGISTER_TYPE(ChallengeFailureTypes);
REGISTER_TYPE(ChallengeDefinition);
REGISTER_TYPE(DriveTime);
REGISTER_TYPE(DistrictMapCaptureData);
REGISTER_TYPE(DistrictDefinition);

REGISTER_TYPE(LevelProgressionPathDefinition);
REGISTER_TYPE(TrackableDefinition);
REGISTER_TYPE(TrackableTypes);
REGISTER_TYPE(MilestoneDefinition);
REGISTER_TYPE(MilestoneTypes);
REGISTER_TYPE(MissionDefinition);
REGISTER_TYPE(MissionTypes);
REGISTER_TYPE(TutorialStepDefinition);
REGISTER_TYPE(NotificationCategoryDefinition);
REGISTER_TYPE(NotificationCategoryTypes);

REGISTER_TYPE(TrickDefinition);
REGISTER_TYPE(TrickCollisionCancellationSettings);
// AfterRead asks whether the target type of a place is a T, so a set also gathers places declared
// with a subtype of its member type, as long as that subtype is registered.
REGISTER_TYPE(DriftTrickDefinition);
REGISTER_TYPE(BigDriftTrickDefinition);
REGISTER_TYPE(DriftSwitchTrickDefinition);
REGISTER_TYPE(CleanDrivingTrickDefinition);
REGISTER_TYPE(DonutTrickDefinition);
REGISTER_TYPE(HandbrakeTurnTrickDefinition);
REGISTER_TYPE(HighSpeedTrickDefinition);
REGISTER_TYPE(JumpTrickDefinition);
REGISTER_TYPE(LandIntoDriftTrickDefinition);
REGISTER_TYPE(NearMissTrickDefinition);
REGISTER_TYPE(TrickTypes);

REGISTER_TYPE(QvrRestApiErrorTypes);
REGISTER_TYPE(NewsFeed);

// They refer to definitions that hold some of them.
DESCRIBE(RewardList);
// Described here, after all the includes above, so that the definitions on both sides of that
// circle have been declared by now.
DESCRIBE(CarBuild);
