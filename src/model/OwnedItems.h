// Builds and what a player owns for a car: what comes with it, and what it has earned.
//
// A build that somebody shared can be taken over with the owned items alone, and items can be tried on a build before
// they are bought. The given builds never change.
#pragma once
#include "gamedata/contracts/Reward.h"
#include "model/player/GameData.h"

class OwnedItems {
public:
    using Items = std::vector<Ref<CarEarnableDefinition>>;

    // Factory parts, solid paint and stock values stand in for what the player's car lacks. Colours stay.
    static CarBuild GetBuildWithOnlyOwnedItems(const GameData& gameData, const CarBuild& carBuild);
    // What the build has and the player's car lacks, each item once.
    static Items GetMissingItemsFromBuild(const GameData& gameData, const CarBuild& carBuild);

    static CarBuild ApplyRewardsToBuild(const CarBuild& carBuild, const RewardList& rewards);
    // Of each kind the first is fitted; body parts and upgrades all are. New wheels, tyres and their paint go on all
    // four.
    static CarBuild ApplyEarnablesToCarBuild(const CarBuild& carBuild, const Items& carEarnables);
};
