// How complex a livery may be, and what that costs. The rules stand in CarUtilities.
#pragma once
#include "gamedata/currency/Currency.h"
#include "gamedata/items/DecalDefinition.h"
#include "gamedata/progression/TutorialStepDefinition.h"

// Holds limits and prices only; no method here applies them or checks that they agree.
class LiveryData : public GameDatabaseElement {
public:
    Ref<DecalDefinition> DefaultDecalDefinition;  // of a new layer
    // Forms a range with ComplexitySoftRegionUpper, so the two must be changed together and stay
    // in order.
    float ComplexitySoftRegionLower = 0;
    // These bound a single decal layer, while MaxLiveryComplexity bounds the livery as a whole.
    float MinComplexityPerDecalLayer = 0, MaxComplexityPerDecalLayer = 0;
    float ComplexitySoftRegionUpper = 0;
    float MaxLiveryComplexity = 0;
    // One price for each of three grades of complexity.
    CurrencyBundle AdditionalLowComplexityLiveryCost, AdditionalMediumComplexityLiveryCost,
        AdditionalHighComplexityLiveryCost;
    Ref<TutorialStepDefinition> DecalLayersInstructions, DecalEditInstructions;
    FIELDS_OF_DERIVED(LiveryData, GameDatabaseElement, DefaultDecalDefinition, ComplexitySoftRegionLower,
                      MinComplexityPerDecalLayer, MaxComplexityPerDecalLayer, ComplexitySoftRegionUpper,
                      MaxLiveryComplexity, AdditionalLowComplexityLiveryCost, AdditionalMediumComplexityLiveryCost,
                      AdditionalHighComplexityLiveryCost, DecalLayersInstructions, DecalEditInstructions)
};
