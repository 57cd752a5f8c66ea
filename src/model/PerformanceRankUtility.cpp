#include "model/PerformanceRankUtility.h"

#include "gamedata/GameDatabase.h"
#include "model/metagame/MetagameData.h"

int PerformanceRankUtility::CalculatePerformanceRank(const CarBuild& carBuild) {
    int rank = carBuild.CarDefinition->TierDefinition->BasePerformanceRank;
    for (const auto& upgrade : carBuild.InstalledUpgradeDefinitions)
        if (upgrade) rank += upgrade->GrantedPerformanceRank();
    return rank;
}

std::pair<int, int> PerformanceRankUtility::ComputeStockAndMaxPrForCar(const CarDefinition& carDefinition) {
    const int stock = carDefinition.TierDefinition->BasePerformanceRank;
    int most = stock;
    if (carDefinition.ItemCompatibility)
        for (const auto* compatibility : carDefinition.ItemCompatibility->GetAllCompatibilities())
            if (const auto* upgrade = dynamic_cast<const UpgradeDefinition*>(compatibility->Item().Get()))
                most += upgrade->GrantedPerformanceRank();
    return {stock, most};
}

int PerformanceRankUtility::GetPrRangeStart() { return GameDatabase::First<MetagameData>().PerformanceRankRangeStart; }
int PerformanceRankUtility::GetPrRangeEnd() { return GameDatabase::First<MetagameData>().PerformanceRankRangeEnd; }
Percent PerformanceRankUtility::GetProgressThroughPrRange(int inputPr) {
    return Percent::Between(float(GetPrRangeStart()), float(GetPrRangeEnd()), float(inputPr));
}
