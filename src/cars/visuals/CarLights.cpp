/*
 * Turns a car's light state into smoothed shader values and decides whether the ground proxy
 * stands in. Update and the setters of the state and the forced proxy meet in UpdateLights, which
 * settles the proxy first, then moves three values towards their targets and writes them to the
 * car's materials. While enabled, the component is listed in CarLightList. Proxy materials are
 * copied once in play, and later stencil changes go to those copies.
 */
#include "cars/visuals/CarLights.h"

#include "cars/CarManager.h"
#include "engine/core/Time.h"
#include "engine/frame/App.h"
#include "engine/graphics/RenderQuality.h"
#include "foundation/D.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(CarLights);

static const PropertyId StencilRef = "_CarLights_CheapLightStencilRef";

std::vector<Ref<CarLights>> CarLightList::ActiveCarLights;
void CarLightList::AddLight(CarLights& light) { ActiveCarLights.push_back(&light); }
void CarLightList::RemoveLight(CarLights& light) { std::erase(ActiveCarLights, Ref(&light)); }

struct CarLights::CarLightsPropertyBlock final : QvrMaterialPropertyBlock {
    QvrMaterialProperty& LightsProperty = CreateProperty("_CarLights_Lights", QvrMaterialPropertyType::Float);
    QvrMaterialProperty& BrakeLightProperty = CreateProperty("_CarLights_BrakeLight", QvrMaterialPropertyType::Float);
    QvrMaterialProperty& ReverseLightProperty =
        CreateProperty("_CarLights_ReverseLight", QvrMaterialPropertyType::Float);
};

void CarLights::SmoothedFloat::SmoothToTarget(float rate) {
    // At a rate of 8 per second a lamp goes from 0 to 1 in an eighth of a second, whatever the
    // frame rate.
    Value = MathUtility::MoveTowards(Value, Target, rate * Time::DeltaTime());
}

void CarLights::SetCarLightsState(::CarLightsState value) {
    if (std::exchange(_carLightsState, value) != value) UpdateLights();
}
void CarLights::SetForceFakeLight(bool value) {
    _forceFakeLight = value;
    UpdateLights();
}

void CarLights::SetCarComponents(const CarComponents& carComponents) {
    _carLightsMpb.SetManager(carComponents.CarManager->MaterialPropertyManager());
}
void CarLights::SetCarDriver(const std::shared_ptr<CarDriver>& carDriver) {
    _isLocalPlayerLights = carDriver->IsLocalPlayer;
}

void CarLights::SetAssignedStencilRefForCheapLights(int value) {
    if (std::exchange(_assignedStencilRefForCheapLights, value) == value) return;
    for (const auto& material : _managedStencilMaterials)
        if (material) material->SetInt(StencilRef, value);
}

void CarLights::OnEnable() {
    SetUpProxyMaterials();
    CarLightList::AddLight(*this);
}
void CarLights::OnDisable() { CarLightList::RemoveLight(*this); }

void CarLights::SetUpProxyMaterials() {
    // The flag is set last in the chain: a call that fails an earlier test leaves it false, and
    // the next enabling tries again.
    if (!App::IsPlaying() || !Owner().OwningScene() || !_fakeLight || std::exchange(_stencilMaterialsManaged, true))
        return;
    for (auto* renderer : _fakeLight->GetAllInChildren<Renderer>(true)) {
        if (renderer->Materials.empty() || !renderer->Materials[0]) {
            D::Error("Fake light renderer " + renderer->Owner().Name() + " has no material assigned.", renderer);
            continue;
        }
        auto& material = renderer->Own();
        // The number may have been assigned before the copies existed, so it is written here too.
        material.SetInt(StencilRef, _assignedStencilRefForCheapLights);
        _managedStencilMaterials.push_back(&material);
    }
}

void CarLights::UpdateProxy() {
    if (!_fakeLight) return;
    _isUsingFakeLight = _forceFakeLight || (App::IsPlaying() && RenderQuality::IsLow());
    _fakeLight->SetActive(_isUsingFakeLight && !MathUtility::IsRelativelySame(Visibility, 0));
    // Taking the object's own local height back off puts a child proxy at height 0 of the object's
    // parent, if the object is neither tilted nor scaled.
    _fakeLight->SetLocalPosition({0, -Owner().LocalPosition().y, Offset.y});
}

void CarLights::UpdateLights() {
    UpdateProxy();
    if (!_carLightsMpb.HasManager() || !_shaderMetadata) return;
    // Visibility dims the lamps but not the reverse and brake values. Braking and reversing leave
    // the lamps on, as neither state is Off.
    _lightValue.Target = _carLightsState == ::CarLightsState::Off ? 0 : Visibility;
    _reverseValue.Target = _carLightsState == ::CarLightsState::Reversing ? 1 : 0;
    _brakeValue.Target = _carLightsState == ::CarLightsState::Braking ? 1 : 0;
    for (auto* value : {&_lightValue, &_reverseValue, &_brakeValue}) value->SmoothToTarget(SmoothingRate);
    auto& block = _carLightsMpb.Prepare(_shaderMetadata->CarLightsStateShaders);
    block.LightsProperty.Set(_lightValue.Value);
    block.BrakeLightProperty.Set(_brakeValue.Value);
    block.ReverseLightProperty.Set(_reverseValue.Value);
}
