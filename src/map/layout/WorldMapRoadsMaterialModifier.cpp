#include "map/layout/WorldMapRoadsMaterialModifier.h"

REGISTER_TYPE(WorldMapRoadsMaterialModifier);

void WorldMapRoadsMaterialModifier::ModifyMesh(UiMesh& mesh) {
    const Rect area = Graphic()->Rectangle().GetRect();
    WritePlaces(mesh, area.Min(), area.Size());
}

Material* WorldMapRoadsMaterialModifier::ModifiedMaterial(Material* base) {
    _modifiedMaterial = CopyWith(*_shader, base, "WorldMapMaterialModifier");
    Update();
    return _modifiedMaterial.get();
}

void WorldMapRoadsMaterialModifier::Update() {
    if (!_modifiedMaterial || !WorldMapTransform) return;
    _modifiedMaterial->SetFloat("_WorldMapRotation", WorldMapTransform->Rotation());
    _modifiedMaterial->SetFloat("_WorldMapZoom", WorldMapTransform->Zoom());
    _modifiedMaterial->SetFloat("_RevealAmount", RevealAmount);
}

void WorldMapRoadsMaterialModifier::OnDisable() {
    GraphicEffect::OnDisable();
    _modifiedMaterial.reset();
}
