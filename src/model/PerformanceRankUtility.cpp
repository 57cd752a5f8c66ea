/*
 * Sums ranks and places them in the game's range. A build's rank and a car's stock and highest
 * rank all go through RankWith, so they are counted alike. The ends of the range are read from
 * MetagameData at each call.
 */
#include "model/PerformanceRankUtility.h"

#include "gamedata/GameDatabase.h"
#include "gamedata/items/CarItems.h"
#include "model/metagame/MetagameData.h"

// The car must have a tier. Empty upgrades add nothing: a base of 300 with upgrades of 20, none
// and 15 gives 335.
static int RankWith(const CarDefinition& car, const std::vector<Ref<UpgradeDefinition>>& upgrades) {
    int rank = car.TierDefinition->BasePerformanceRank;
    for (const auto& upgrade : upgrades)
        if (upgrade) rank += upgrade->GrantedPerformanceRank();
    return rank;
}

int PerformanceRankUtility::CalculatePerformanceRank(const CarBuild& carBuild) {
    // Another player's build may be of a car that is unknown here.
    return carBuild.CarDefinition ? RankWith(*carBuild.CarDefinition, carBuild.InstalledUpgradeDefinitions) : 0;
}
std::pair<int, int> PerformanceRankUtility::ComputeStockAndMaxPrForCar(const CarDefinition& carDefinition) {
    // No upgrades leave the base of the tier; the second number counts all compatible ones at the
    // same time.
    return {RankWith(carDefinition, {}),
            RankWith(carDefinition, CarItems::GetAllCompatibleItems<UpgradeDefinition>(carDefinition))};
}

int PerformanceRankUtility::GetPrRangeStart() { return GameDatabase::First<MetagameData>().PerformanceRankRangeStart; }
int PerformanceRankUtility::GetPrRangeEnd() { return GameDatabase::First<MetagameData>().PerformanceRankRangeEnd; }
Percent PerformanceRankUtility::GetProgressThroughPrRange(int inputPr) {
    return Percent::Between(float(GetPrRangeStart()), float(GetPrRangeEnd()), float(inputPr));
}
