/*
 * Sends the map's rotation, its zoom and the reveal amount to the shader, and gives the mesh
 * places within the graphic's rectangle. Values are refreshed in every frame, so whoever changes
 * RevealAmount need not announce it.
 */
#include "map/layout/WorldMapRoadsMaterialModifier.h"

REGISTER_TYPE(WorldMapRoadsMaterialModifier);

void WorldMapRoadsMaterialModifier::ModifyMesh(UiMesh& mesh) {
    const Rect area = Graphic()->Rectangle().GetRect();
    WritePlaces(mesh, area.Min(), area.Size());
}

Material* WorldMapRoadsMaterialModifier::ModifiedMaterial(Material* base) {
    return DrawWith(_shader, base, "WorldMapMaterialModifier");
}

void WorldMapRoadsMaterialModifier::WriteValues(Material& material) const {
    static const PropertyId RotationId = "_WorldMapRotation", ZoomId = "_WorldMapZoom", RevealId = "_RevealAmount";
    // Without a map nothing is written, not even the reveal amount.
    if (!WorldMapTransform) return;
    material.SetFloat(RotationId, WorldMapTransform->Rotation());
    material.SetFloat(ZoomId, WorldMapTransform->Zoom());
    material.SetFloat(RevealId, RevealAmount);
}
