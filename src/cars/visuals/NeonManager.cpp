/*
 * Turns a car's neon settings into shader properties and into the choice between glowing and plain
 * ground quads. SetNeons is the way in, also for SetCarBuild: it keeps the settings, writes the
 * properties and switches the quads. The properties need both the manager from SetCarComponents
 * and the shader metadata, and are left alone without them; the quads are switched regardless.
 * Update then refreshes only the matrix that follows the car.
 */
#include "cars/visuals/NeonManager.h"

#include "cars/CarManager.h"
#include "gamedata/carbuild/CarBuild.h"

REGISTER_TYPE(NeonManager);
REGISTER_TYPE(NeonAnchor);

// Binds each property to its name in the shaders once, at construction. The references stay tied
// to this block, so the code below sets values without looking up names.
struct NeonManager::NeonPropertyBlock final : QvrMaterialPropertyBlock {
    using Type = QvrMaterialPropertyType;
    QvrMaterialProperty& NeonActivation = CreateProperty("_NeonActivation", Type::Vector);
    QvrMaterialProperty& WheelPosition = CreateProperty("_NeonWheelPosition", Type::Float);
    QvrMaterialProperty& PrimaryColorHsv = CreateProperty("_PrimaryColorHsv", Type::Vector);
    QvrMaterialProperty& SecondaryColorHsv = CreateProperty("_SecondaryColorHsv", Type::Vector);
    QvrMaterialProperty& PulseMask = CreateProperty("_PulseMask", Type::Texture);
    QvrMaterialProperty& PulseMinimumIntensity = CreateProperty("_PulseMinimumIntensity", Type::Float);
    QvrMaterialProperty& PulseMaskPanSpeed = CreateProperty("_PulseMaskPanSpeed", Type::Vector);
    QvrMaterialProperty& PulseIntensity = CreateProperty("_PulseIntensity", Type::Float);
    QvrMaterialProperty& DualColorMask = CreateProperty("_DualColorMask", Type::Texture);
    QvrMaterialProperty& DualColorMaskPanSpeed = CreateProperty("_DualColorMaskPanSpeed", Type::Vector);
    QvrMaterialProperty& WorldToCarMatrix = CreateProperty("_WorldToCarMatrix", Type::Matrix);
};

void NeonManager::SetNeons(const CarNeons& neons) {
    _neons = neons;
    UpdatePropertyBlock();
    UpdateQuads();
}
void NeonManager::SetCarBuild(const CarBuild& carBuild) { SetNeons(carBuild.Neons); }

void NeonManager::SetCarComponents(const CarComponents& carComponents) {
    _neonMpb.SetManager(carComponents.CarManager->MaterialPropertyManager());
}

void NeonManager::Update() {
    if (!_neonMpb.HasManager() || !_shaderMetadata) return;
    // Written every frame because the car moves, while the other properties change only with the
    // settings.
    _neonMpb.Prepare(_shaderMetadata->NeonShaders).WorldToCarMatrix.Set(Owner().WorldToLocal());
}

void NeonManager::UpdatePropertyBlock() {
    if (!_neonMpb.HasManager() || !_shaderMetadata) return;
    auto& block = _neonMpb.Prepare(_shaderMetadata->NeonShaders);
    const auto setHsv = [](QvrMaterialProperty& property, const ColorHsv& colour) {
        property.Set(colour.h, colour.s, colour.v, 0);
    };
    setHsv(block.PrimaryColorHsv, _neons.PrimaryColor);
    setHsv(block.SecondaryColorHsv, _neons.SecondaryColor);
    block.PulseIntensity.Set(_neons.PulseIntensity);
    if (const auto& layout = _neons.NeonLayoutDefinition) {
        // The first three components switch front, sides and rear as 0 or 1; the fourth tells
        // whether there is any neon at all.
        block.NeonActivation.Set(float(layout->Front), float(layout->Sides), float(layout->Rear),
                                 float(layout->AreAnyNeonsEnabled()));
        // The sign is dropped, so a reference at a front wheel or at a rear one gives the same
        // distance from the middle.
        if (WheelReference) block.WheelPosition.Set(std::abs(WheelReference->LocalPosition().z));
    }
    const auto& pulse = _neons.NeonPulseStyleDefinition;
    // The holder keeps the mask loaded while the block shows it. Without a pulse style it is given
    // an empty reference, which lets go of the previous mask.
    _pulseMask.Set(pulse ? pulse->Mask : AssetReference<Texture>{});
    // A texture is set in either case, so that the mask of an earlier style does not linger.
    // Without one, white stands in here, and black for the dual colour mask below.
    block.PulseMask.Set(_pulseMask.Get() ? _pulseMask.Get() : &Texture::White());
    if (pulse) {
        block.PulseMinimumIntensity.Set(pulse->MinimumIntensity);
        block.PulseMaskPanSpeed.Set(pulse->PanSpeed.x, pulse->PanSpeed.y, 0, 0);
    }
    const auto& dual = _neons.NeonDualColorStyleDefinition;
    _dualColorMask.Set(dual ? dual->Mask : AssetReference<Texture>{});
    block.DualColorMask.Set(_dualColorMask.Get() ? _dualColorMask.Get() : &Texture::Black());
    if (dual) block.DualColorMaskPanSpeed.Set(dual->PanSeed.x, dual->PanSeed.y, 0, 0);
    // Brings the matrix up to date together with the new settings instead of waiting for the next
    // frame.
    Update();
}

void NeonManager::UpdateQuads() {
    const auto& layout = _neons.NeonLayoutDefinition;
    const auto show = [&](const Ref<SceneObject>& shadow, const Ref<SceneObject>& neon,
                          CarGroundQuadPosition position) {
        // Without a layout no side is lit, so all the shadows show. Either quad may be missing;
        // the other one is still switched.
        const bool isLit = layout && layout->AreNeonsEnabledForPosition(position);
        if (shadow) shadow->SetActive(!isLit);
        if (neon) neon->SetActive(isLit);
    };
    show(FrontShadow, FrontNeon, CarGroundQuadPosition::Front);
    show(RearShadow, RearNeon, CarGroundQuadPosition::Rear);
    // Left and right share one position in the layout, so they can only be lit together.
    show(LeftShadow, LeftNeon, CarGroundQuadPosition::Sides);
    show(RightShadow, RightNeon, CarGroundQuadPosition::Sides);
}
