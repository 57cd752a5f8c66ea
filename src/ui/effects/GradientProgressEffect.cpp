/*
 * Passes progress, edge smoothing and the gradient picture to a shader, and gives each vertex its
 * place on the graphic. A change of progress only rewrites the material's values; the mesh stays.
 */
#include "ui/effects/GradientProgressEffect.h"

#include "foundation/ComparisonUtility.h"

REGISTER_TYPE(GradientProgressEffect);

void GradientProgressEffect::SetProgress(float progress) {
    if (ComparisonUtility::IsApproxSame(_progress, progress)) return;
    _progress = progress;
    UpdateValues();
}

void GradientProgressEffect::ModifyMesh(UiMesh& mesh) {
    const Rect area = Graphic()->Rectangle().GetRect();
    // With the rectangle's size as the unit, places run from 0 to 1 across it.
    WritePlaces(mesh, {area.x, area.y}, area.Size());
}

Material* GradientProgressEffect::ModifiedMaterial(Material* base) {
    // Without a gradient picture the graphic keeps its base material.
    return _gradientTexture ? DrawWith(_progressGradientShader, base, "Gradient Progress Effect") : base;
}

void GradientProgressEffect::WriteValues(Material& material) const {
    static const PropertyId ProgressId = "_Progress", EdgeSmoothingId = "_EdgeSmoothing", GradientId = "_Gradient";
    material.SetFloat(ProgressId, _progress);
    material.SetFloat(EdgeSmoothingId, _edgeSmoothing);
    material.SetTexture(GradientId, _gradientTexture.Get());
}
