// How complex a livery is, and what that costs.
//
// A layer weighs its area, softly kept between a least and a most, times the weight of its decal. The sum is seen as a
// share of what a car can take; thirds of that are the classes.
#pragma once
#include "foundation/Percent.h"
#include "gamedata/carbuild/CarBuild.h"

enum class LiveryComplexity { None, Low, Medium, High, TooComplex };
ENUM_NAMES(LiveryComplexity, None, Low, Medium, High, TooComplex)

class Livery {
public:
    static Percent CalculateLiveryComplexityValue(const std::vector<DecalLayer>& decalLayers);
    static Percent CalculateLiveryComplexityValue(const CarBuild& carBuild) {
        return CalculateLiveryComplexityValue(carBuild.DecalLayers);
    }
    static LiveryComplexity ComplexityValueToComplexity(Percent complexityValue);
    static LiveryComplexity CalculateLiveryComplexity(const std::vector<DecalLayer>& decalLayers) {
        return ComplexityValueToComplexity(CalculateLiveryComplexityValue(decalLayers));
    }
    static LiveryComplexity CalculateLiveryComplexity(const CarBuild& carBuild) {
        return CalculateLiveryComplexity(carBuild.DecalLayers);
    }
    // What other games are asked to show: one that is too much for them stays at home, and the car goes without.
    static CarBuild ForOthers(CarBuild carBuild);
    // The finish counts, as the body is painted anew below the livery.
    static CurrencyBundle CalculateLiveryCost(const Ref<PaintFinishDefinition>& bodyPaintFinishType,
                                              LiveryComplexity complexity);
};
