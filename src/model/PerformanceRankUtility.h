// How strong a car is, in one number: what its tier starts with and what its upgrades add.
#pragma once
#include <utility>

#include "foundation/Percent.h"
#include "gamedata/carbuild/CarBuild.h"

class PerformanceRankUtility {
public:
    // An upgrade that is listed twice counts twice.
    static int CalculatePerformanceRank(const CarBuild& carBuild);
    // As it leaves the factory, and with every upgrade that fits.
    static std::pair<int, int> ComputeStockAndMaxPrForCar(const CarDefinition& carDefinition);

    // The game's range of ranks. A rank outside it gives less than 0 or more than 100 %.
    static int GetPrRangeStart();
    static int GetPrRangeEnd();
    static Percent GetProgressThroughPrRange(int inputPr);
    static Percent GetProgressThroughPrRange(const CarBuild& carBuild) {
        return GetProgressThroughPrRange(CalculatePerformanceRank(carBuild));
    }
};
