/*
 * Turns the decal layers of a car into a share of the allowed complexity, that share into a class,
 * and the class into a price. LiveryData in the game database holds the limits and the surcharges.
 * ForOthers goes through the same classes to decide whether a build keeps its layers.
 */
#include "model/Livery.h"

#include <cmath>

#include "foundation/MathUtility.h"
#include "gamedata/GameDatabase.h"
#include "model/metagame/LiveryData.h"

Percent Livery::CalculateLiveryComplexityValue(const std::vector<DecalLayer>& decalLayers) {
    const auto& data = GameDatabase::First<LiveryData>();
    float sum = 0;
    for (const auto& layer : decalLayers) {
        const float area = std::abs(layer.Scale.x * layer.Scale.y);  // a negative scale only mirrors
        const float weight =
            MathUtility::ClampSoft(area, data.MinComplexityPerDecalLayer, data.MaxComplexityPerDecalLayer,
                                   data.ComplexitySoftRegionLower, data.ComplexitySoftRegionUpper);
        // A decal that this game does not know yet weighs like a plain one.
        sum += weight * (layer.DecalDefinition ? layer.DecalDefinition->ComplexityMultiplier : 1);
    }
    return Percent::OfTotal(sum, data.MaxLiveryComplexity);
}

LiveryComplexity Livery::ComplexityValueToComplexity(Percent complexityValue) {
    const float share = complexityValue.Value0To1();
    // Comparisons with NaN are false, so the test is negated: `share > 1` would let NaN fall
    // through to Medium in the last line. A share of exactly 1 passes and is High.
    if (!(share <= 1)) return LiveryComplexity::TooComplex;  // where it is no number, too
    if (share > 0.6666f) return LiveryComplexity::High;
    if (share <= 0) return LiveryComplexity::None;
    return share <= 0.3333f ? LiveryComplexity::Low : LiveryComplexity::Medium;
}

CarBuild Livery::ForOthers(CarBuild carBuild) {
    // The layers go all together, not just those above the limit. The build came by value, so the
    // caller's own keeps its layers.
    if (!carBuild.DecalLayers.empty() && CalculateLiveryComplexity(carBuild) == LiveryComplexity::TooComplex)
        carBuild.DecalLayers.clear();
    return carBuild;
}

CurrencyBundle Livery::CalculateLiveryCost(const Ref<PaintFinishDefinition>& bodyPaintFinishType,
                                           LiveryComplexity complexity) {
    // Without a livery the finish is not charged here either.
    if (complexity == LiveryComplexity::None) return {};
    const auto& data = GameDatabase::First<LiveryData>();
    return GameDatabase::First<BodyPaintFinishTypes>().GetApplyCost(bodyPaintFinishType) +
           (complexity == LiveryComplexity::Low      ? data.AdditionalLowComplexityLiveryCost
            : complexity == LiveryComplexity::Medium ? data.AdditionalMediumComplexityLiveryCost
                                                     : data.AdditionalHighComplexityLiveryCost);
}
