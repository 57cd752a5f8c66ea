// The water between the districts, darker the farther it is from land.
#pragma once
#include "engine/graphics/Texture.h"
#include "ui/effects/GraphicEffect.h"

class WorldMapSea final : public GraphicEffect {
public:
    struct Shore {
        Ref<RectTransform> District;  // on the same parent as the sea
        Ref<Texture> Distances;       // of the land around it
        FIELDS(Shore, District, Distances)
    };
    void ModifyMesh(UiMesh& mesh) override { WritePlaces(mesh, Vec2{0}, Vec2{1}); }
    Material* ModifiedMaterial(Material* base) override;
    FIELDS(WorldMapSea, _shader, _shores, _metresPerPixel)

private:
    void WriteValues(Material& material) const override;
    Ref<Shader> _shader;
    std::vector<Shore> _shores;  // the shader has room for two
    float _metresPerPixel = 10;
};
