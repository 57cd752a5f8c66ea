/*
 * Carries the effect's settings to its shader. The setters store a value and call UpdateValues
 * only if it differs noticeably, WriteValues copies the stored values into the material, and
 * ModifyMesh measures the graphic so that WritePlaces gets its low corner and size.
 */
#include "store/RacePassFillUiEffect.h"

#include <algorithm>

#include "foundation/ComparisonUtility.h"

REGISTER_TYPE(RacePassFillUiEffect);

void RacePassFillUiEffect::Set(float& value, float wanted) {
    if (ComparisonUtility::IsApproximately(value, wanted)) return;
    value = wanted;
    UpdateValues();
}
// Clamped before the comparison: at a fill of 1, a wanted 1.3 becomes 1 and changes nothing.
void RacePassFillUiEffect::SetFillAmount(float amount) { Set(_fillAmount, std::clamp(amount, 0.0f, 1.0f)); }
void RacePassFillUiEffect::SetGlowColor(const Colour& color) {
    const Vec4 change = color.ToVec4() - _glowColor.ToVec4();
    // The squared distance over all four channels, so 1e-10 means a distance of 0.00001; one
    // channel moving by 0.01 gives 0.0001 and passes.
    if (glm::dot(change, change) < 1e-10f) return;
    _glowColor = color;
    UpdateValues();
}
void RacePassFillUiEffect::SetEffectScale(Vec2 scale) {
    if (ComparisonUtility::IsApproxSame(_effectScale, scale)) return;
    _effectScale = scale;
    UpdateValues();
}

void RacePassFillUiEffect::ModifyMesh(UiMesh& mesh) {
    if (mesh.vertices.empty()) return;
    // Starts from a real vertex and not from zero, or a graphic between x 100 and 300 would
    // measure 300 wide instead of 200.
    Vec2 low = Vec2(mesh.vertices[0].position), high = low;
    for (const auto& vertex : mesh.vertices) {
        low = glm::min(low, Vec2(vertex.position));
        high = glm::max(high, Vec2(vertex.position));
    }
    WritePlaces(mesh, low, high - low);
}

Material* RacePassFillUiEffect::ModifiedMaterial(Material* base) {
    return DrawWith(_racePassFillShader, base, "Race Pass Fill");
}

void RacePassFillUiEffect::WriteValues(Material& material) const {
    static const PropertyId FillAmountId = "_FillAmount", GlowSizeId = "_GlowSize", GlowColorId = "_GlowColor",
                            EffectScaleId = "_EffectScale", EffectSpeedId = "_EffectSpeed",
                            EffectNoiseScaleId = "_EffectNoiseScale";
    material.SetFloat(FillAmountId, _fillAmount);
    material.SetFloat(GlowSizeId, _glowSize);
    material.SetColour(GlowColorId, _glowColor);
    material.SetVector(EffectScaleId, {_effectScale, 0, 0});
    material.SetFloat(EffectSpeedId, _effectSpeed);
    material.SetFloat(EffectNoiseScaleId, _effectNoiseScale);
}
