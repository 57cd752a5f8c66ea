/*
 * Draws a graphic through a gradient shader driven by a progress value. ModifiedMaterial makes a
 * copy of the base material, and SetProgress later writes to that copy.
 */
#include "ui/GradientProgressEffect.h"

#include "foundation/ComparisonUtility.h"

REGISTER_TYPE(GradientProgressEffect);

void GradientProgressEffect::SetProgress(float progress) {
    if (ComparisonUtility::IsApproxSame(_progress, progress)) return;
    _progress = progress;
    UpdateValues();
}

void GradientProgressEffect::ModifyMesh(UiMesh& mesh) {
    const Rect area = Graphic()->Rectangle().GetRect();
    WritePlaces(mesh, {area.x, area.y}, area.Size());
}

Material* GradientProgressEffect::ModifiedMaterial(Material* base) {
    // Without a shader or gradient the graphic keeps its usual material.
    if (!_progressGradientShader || !_gradientTexture) return base;
    _material = CopyWith(*_progressGradientShader, base, "Gradient Progress Effect");
    // A new copy has to receive the current values at once.
    UpdateValues();
    return _material.get();
}

void GradientProgressEffect::UpdateValues() const {
    static const PropertyId ProgressId = "_Progress", EdgeSmoothingId = "_EdgeSmoothing", GradientId = "_Gradient";
    // Before the first copy and after OnDisable there is none; _progress is kept and written to
    // the next.
    if (!_material) return;
    _material->SetFloat(ProgressId, _progress);
    _material->SetFloat(EdgeSmoothingId, _edgeSmoothing);
    _material->SetTexture(GradientId, _gradientTexture.Get());
}

void GradientProgressEffect::OnDisable() {
    GraphicEffect::OnDisable();
    _material.reset();
}
