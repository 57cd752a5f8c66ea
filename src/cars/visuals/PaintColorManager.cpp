/*
 * Carries a car's base paint into the properties of the paint shaders. A paint arrives through
 * SetBodyPaint, directly or from a car build, and is marked dirty; UpdatePropertyBlock writes it
 * once the manager from SetCarComponents and the shader metadata are both there. PaintShine
 * settles beforehand whether the finish or the paint itself gives the shine.
 */
#include "cars/visuals/PaintColorManager.h"

#include "cars/CarManager.h"
#include "foundation/ShaderUtilities.h"
#include "gamedata/carbuild/CarBuild.h"

REGISTER_TYPE(PaintColorManager);

// PaintMpb picks these names by index, so their order must match it. ShaderHasAnyProperties
// searches the same list.
static const PropertyId PaintProperties[] = {"_PaintColor", "_PaintMetalness", "_PaintSmoothness", "_PaintPearlescence",
                                             "_PaintPearlescenceColorShift"};

struct PaintColorManager::PaintMpb final : QvrMaterialPropertyBlock {
    QvrMaterialProperty& BodyPaintColorProperty = CreateProperty(PaintProperties[0], QvrMaterialPropertyType::Color);
    QvrMaterialProperty& BodyPaintMetalnessProperty =
        CreateProperty(PaintProperties[1], QvrMaterialPropertyType::Float);
    QvrMaterialProperty& BodyPaintSmoothnessProperty =
        CreateProperty(PaintProperties[2], QvrMaterialPropertyType::Float);
    QvrMaterialProperty& BodyPaintPearlescenceProperty =
        CreateProperty(PaintProperties[3], QvrMaterialPropertyType::Float);
    QvrMaterialProperty& BodyPaintPearlescenceColorShiftProperty =
        CreateProperty(PaintProperties[4], QvrMaterialPropertyType::Float);
};

PaintShine::PaintShine(const Paint& paint)
    : Metalness(paint.Metalness), Smoothness(paint.Smoothness), Pearlescence(paint.Pearlescence) {
    const auto& finish = paint.PaintFinishDefinition;
    // The paint's own values, set above, stand when it has no finish or a custom one; otherwise
    // the finish overrides all three.
    if (!finish || finish->Custom) return;
    Metalness = finish->Metalness, Smoothness = finish->Smoothness, Pearlescence = finish->Pearlescence;
}

bool PaintColorManager::ShaderHasAnyProperties(const Shader& shader) {
    return ShaderUtilities::HasAnyProperties(shader, PaintProperties);
}

void PaintColorManager::SetBodyPaint(const Paint& paint) {
    _dirty = true, _bodyPaint = paint;
    UpdatePropertyBlock();
}

void PaintColorManager::SetCarBuild(const CarBuild& carBuild) { SetBodyPaint(carBuild.BasePaint); }

void PaintColorManager::SetCarComponents(const CarComponents& carComponents) {
    _paintMpb.SetManager(carComponents.CarManager->MaterialPropertyManager());
}

void PaintColorManager::UpdatePropertyBlock() {
    // The flag is cleared only past this check. A paint that comes too early thus stays dirty, and
    // a later call, such as that of OnEnable, writes it.
    if (!_paintMpb.HasManager() || !_shaderMetadata || !_dirty) return;
    _dirty = false;
    auto& block = _paintMpb.Prepare(_shaderMetadata->PaintColorShaders);
    const PaintShine shine(_bodyPaint);
    block.BodyPaintColorProperty.Set(_bodyPaint.Color);
    block.BodyPaintMetalnessProperty.Set(shine.Metalness);
    block.BodyPaintSmoothnessProperty.Set(shine.Smoothness);
    block.BodyPaintPearlescenceProperty.Set(shine.Pearlescence);
    // The colour shift, like the colour, comes straight from the paint; a finish has no say in it.
    block.BodyPaintPearlescenceColorShiftProperty.Set(_bodyPaint.PearlescenceColorShift);
}
