// Which shaders each visual feature of a car speaks to.
#pragma once
#include "engine/graphics/Shader.h"
#include "gamedata/GameDatabaseElement.h"

// Lists like these can be the target shaders of a property block, where an empty one means
// materials of every kind rather than none.
class QvrShaderMetadata : public GameDatabaseElement {
public:
    std::vector<Ref<Shader>> ReflectionProbeShaders, PaintColorShaders, CarLightsStateShaders, NeonShaders,
        WheelShaders, VisibilityShaders, ExhaustHeatShaders;
    // Repeats the names declared above, so both change together.
    FIELDS_OF_DERIVED(QvrShaderMetadata, GameDatabaseElement, ReflectionProbeShaders, PaintColorShaders,
                      CarLightsStateShaders, NeonShaders, WheelShaders, VisibilityShaders, ExhaustHeatShaders)
};
