// Drifting smoke. Each picture of it looks different, and stays as it is.
#pragma once
#include "engine/graphics/Shader.h"
#include "ui/effects/GraphicEffect.h"

class UiSmokeNoiseSeeder final : public GraphicEffect {
public:
    void ModifyMesh(UiMesh& mesh) override;
    Material* ModifiedMaterial(Material* base) override;
    FIELDS(UiSmokeNoiseSeeder, _shader)

private:
    Ref<Shader> _shader;
    std::optional<int> _seed;
};
