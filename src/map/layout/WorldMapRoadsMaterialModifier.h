// Lets the shader of a district's picture know how the map is seen, and how much of the district is there yet.
#pragma once
#include "map/layout/WorldMapTransform.h"
#include "ui/effects/GraphicEffect.h"

class WorldMapRoadsMaterialModifier final : public GraphicEffect {
public:
    Ref<::WorldMapTransform> WorldMapTransform;
    float RevealAmount = 1;

    void ModifyMesh(UiMesh& mesh) override;
    Material* ModifiedMaterial(Material* base) override;
    void Update() override { UpdateValues(); }
    FIELDS(WorldMapRoadsMaterialModifier, WorldMapTransform, _shader)

private:
    void WriteValues(Material& material) const override;
    Ref<Shader> _shader;
};
