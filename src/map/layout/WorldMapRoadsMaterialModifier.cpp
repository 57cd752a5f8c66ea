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
    static const PropertyId RotationId = "_WorldMapRotation", ZoomId = "_WorldMapZoom", RevealId = "_RevealAmount";
    if (!_modifiedMaterial || !WorldMapTransform) return;
    _modifiedMaterial->SetFloat(RotationId, WorldMapTransform->Rotation());
    _modifiedMaterial->SetFloat(ZoomId, WorldMapTransform->Zoom());
    _modifiedMaterial->SetFloat(RevealId, RevealAmount);
}

void WorldMapRoadsMaterialModifier::OnDisable() {
    GraphicEffect::OnDisable();
    _modifiedMaterial.reset();
}
