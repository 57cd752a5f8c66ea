/*
 * Shows a car build on one wheel. SetCarBuild copies the rim, paint and tyre values for the
 * wheel's axle, and UpdateAll then poses the rim bones and writes the material properties. The
 * materials need a property manager, which SetCarComponents or SetupForIconCapture supplies; until
 * then only the bones follow. Update turns the spinner by itself each frame.
 */
#include "cars/visuals/Wheel.h"

#include "cars/CarManager.h"
#include "cars/visuals/PaintColorManager.h"
#include "engine/core/Time.h"
#include "foundation/MathUtility.h"
#include "foundation/StringUtility.h"
#include "gamedata/carbuild/CarBuild.h"

REGISTER_TYPE(WheelAnchor);
REGISTER_TYPE(TireTextureManager);
REGISTER_TYPE(Wheel);

struct Wheel::WheelMpb final : QvrMaterialPropertyBlock {
    struct PaintProperties {
        QvrMaterialProperty &Color, &Metalness, &Smoothness, &Pearlescence, &PearlescenceColorShift;
        void Set(const Paint& paint) {
            const PaintShine shine(paint);
            Color.Set(paint.Color);
            Metalness.Set(shine.Metalness), Smoothness.Set(shine.Smoothness), Pearlescence.Set(shine.Pearlescence);
            PearlescenceColorShift.Set(paint.PearlescenceColorShift);
        }
    };
    // Rim and spoke have the same set of properties under different prefixes: "_PaintRim" and
    // "Metalness" make "_PaintRimMetalness".
    PaintProperties Create(const std::string& part) {
        const auto number = [&](const char* what) -> QvrMaterialProperty& {
            return CreateProperty(part + what, QvrMaterialPropertyType::Float);
        };
        return {CreateProperty(part + "Color", QvrMaterialPropertyType::Color), number("Metalness"),
                number("Smoothness"), number("Pearlescence"), number("PearlescenceColorShift")};
    }
    PaintProperties Rim = Create("_PaintRim"), Spoke = Create("_PaintSpoke");
    QvrMaterialProperty& CaliperPaintColorProperty =
        CreateProperty("_PaintCaliperColor", QvrMaterialPropertyType::Color);
    QvrMaterialProperty& TireTexture = CreateProperty("_TireTexture", QvrMaterialPropertyType::Texture);
    QvrMaterialProperty& TireNmaoTexture = CreateProperty("_TireNMAOTexture", QvrMaterialPropertyType::Texture);
};

void Wheel::SetCarBuild(const CarBuild& carBuild) {
    const auto& wheels = carBuild.Wheels;
    const auto& rims = wheels.GetRims(_isFrontWheel);
    _rimSize = rims.RimSize, _rimOffset = rims.RimOffset, _spinnerSpeed = rims.SpinnerSpeed;
    const auto& paint = wheels.GetPaint(_isFrontWheel);
    _wheelSpokePaint = paint.SpokePaint(), _wheelRimPaint = paint.RimPaint(), _caliperPaintColor = paint.CaliperColor();
    const auto& tire = wheels.GetTires(_isFrontWheel).TireDefinition;
    // Without a tyre definition an empty reference is set, so that the previous tyre's texture
    // isn't kept.
    _tireTexture.Set(tire ? tire->TireTexture() : AssetReference<Texture>{});
    _tireNmaoTexture.Set(tire ? tire->TireNmaoTexture() : AssetReference<Texture>{});
    UpdateAll();
}

void Wheel::SetCarComponents(const CarComponents& carComponents) {
    CollectChildRenderers();
    _wheelMpb.SetManager(carComponents.CarManager->MaterialPropertyManager());
}

void Wheel::SetupForIconCapture(const CarBuild& carBuild, QvrMaterialPropertyManager& manager) {
    // The manager has to be there before the build is set, or UpdatePropertyBlock returns without
    // writing the paint and tyres.
    _wheelMpb.SetManager(&manager);
    SetCarBuild(carBuild);
}

void Wheel::CollectChildRenderers() {
    // The children are searched just once, so renderers added to the wheel later are not in the
    // list.
    if (std::exchange(_childRenderersInit, true)) return;
    for (auto* renderer : Owner().GetAllInChildren<Renderer>(true)) _childRenderers.push_back(renderer);
}

void Wheel::UpdateAll() {
    UpdateRig();
    CollectChildRenderers();
    UpdatePropertyBlock();
}

void Wheel::UpdateRig() {
    if (IsMissingRimBones()) return;
    // Size and offset run from -1 to 1 and are brought to 0 to 1 here, so a value of 0 lands
    // midway between the two limits.
    const float size = MathUtility::Lerp(_rimSizeMin, _rimSizeMax, (_rimSize + 1) / 2);
    const float offset = MathUtility::Lerp(_rimOffsetNegative, _rimOffsetPositive, (_rimOffset + 1) / 2);
    // X lies along the axle, about which the spinner turns, so scaling y and z changes the
    // diameter and not the width.
    _rimSizeBone->SetLocalScale({1, size, size});
    _rimOffsetBone->SetLocalPosition({offset / RimOffsetScaleFactor, 0, 0});
}

void Wheel::UpdatePropertyBlock() {
    if (!_wheelMpb.HasManager() || !_shaderMetadata) return;
    auto& block = _wheelMpb.Prepare(_shaderMetadata->WheelShaders, _childRenderers);
    block.Rim.Set(_wheelRimPaint), block.Spoke.Set(_wheelSpokePaint);
    block.CaliperPaintColorProperty.Set(_caliperPaintColor);
    block.TireTexture.Set(_tireTexture.Get()), block.TireNmaoTexture.Set(_tireNmaoTexture.Get());
}

void Wheel::UpdateRotation(Quat counteredWorldRotation) {
    // Kept for Update, which lays the spinner's own turn on top of it.
    _hasCounterWorldRotation = true, _counteredWorldRotation = counteredWorldRotation;
}

void Wheel::Update() {
    if (!_spinnerBone) return;
    // In degrees: a speed of 0.5 turns the spinner by 145 degrees a second.
    _spinnerRotation += _spinnerSpeed * Time::DeltaTime() * 290;
    if (!_hasCounterWorldRotation) {
        _spinnerBone->SetLocalRotation(glm::angleAxis(glm::radians(_spinnerRotation), Right));
        return;
    }
    // The order matters: setting the world rotation first makes LocalRotation give the countered
    // pose, to which the spin is then added. Without that step the spin would pile up on the last
    // frame's rotation.
    _spinnerBone->SetRotation(_counteredWorldRotation);
    _spinnerBone->SetLocalRotation(_spinnerBone->LocalRotation() * FromEuler({_spinnerRotation, 180, 0}));
}

// Finds the bones by name and reads the rim settings back from their present pose, so that the
// closing UpdateRig starts from how the wheel was modelled.
void Wheel::AutoSetup() {
    const auto find = [&](const std::string& name) {
        SceneObject* nearest = nullptr;
        // Accepts names at most 2 edits away, such as "RimSize1" for "RimSize". The nearest wins,
        // the first one found on a tie, and null is returned if none is close enough.
        int least = 3;
        Owner().EachInHierarchy(
            [&](SceneObject& object) {
                const int distance = StringUtility::CalculateLevenshteinDistance(object.Name(), name);
                if (distance < least) least = distance, nearest = &object;
            },
            false);
        return nearest;
    };
    _rimSizeBone = find("RimSize"), _rimOffsetBone = find("RimOffset"), _spinnerBone = find("Spinner");
    if (_rimOffsetBone)
        _rimOffsetNegative = _rimOffsetPositive = _rimOffsetBone->LocalPosition().x * RimOffsetScaleFactor;
    if (_rimSizeBone)
        _rimSize = MathUtility::Clamp01(
                       MathUtility::InverseLerpUnclamped(_rimSizeMin, _rimSizeMax, _rimSizeBone->LocalScale().y)) *
                       2 -
                   1;
    UpdateRig();
}
