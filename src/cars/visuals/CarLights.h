// A car's lamps. They light up in its own materials, and shaders of the world add what they throw on the road: no real
// lights are used. On low quality a cheap proxy on the ground stands in.
#pragma once
#include "cars/CarPuppet.h"
#include "cars/CarReceivers.h"
#include "cars/visuals/properties/QvrMaterialPropertyManager.h"
#include "cars/visuals/properties/QvrShaderMetadata.h"

class CarLights;

// All that are on, in the order in which they came.
class CarLightList {
public:
    static void AddLight(CarLights& light);
    static void RemoveLight(CarLights& light);

protected:
    static std::vector<Ref<CarLights>> ActiveCarLights;
};

class CarLights final : public Component, public ICarComponentsReceiver, public ICarDriverReceiver {
public:
    Vec2 Offset{0.6f, 2};  // lamps sit at (x, 0, y) and (x, 0, -y), on both sides
    float SpotAngleHeadlights = 60, SpotAngleTaillights = 140;
    Colour ColorHeadlights{1, 0.92f, 0.78f}, ColorTaillights{1, 0.06f, 0.05f}, ColorReverseLights{1, 1, 1};
    float RangeHeadlights = 30, RangeTaillights = 5;
    float IntensityHeadlights = 1, IntensityTaillights = 0.5f, IntensityBrakeLights = 1.4f,
          IntensityReverseLights = 0.8f;
    float SmoothingRate = 8;  // of the lamps in the car's materials, per second
    float FakeCarLightLightenPositionOffset = 3;
    Colour FakeCarLightLightenColor{1, 0.92f, 0.78f};
    float FakeCarLightLightenIntensity = 1;
    float FakeCarLightLightenRangeMin = 2, FakeCarLightLightenRangeMax = 25;
    float FakeCarLightLightenSpotAngle = 60;
    FIELDS(CarLights, Offset, SpotAngleHeadlights, SpotAngleTaillights, ColorHeadlights, ColorTaillights,
           ColorReverseLights, RangeHeadlights, RangeTaillights, IntensityHeadlights, IntensityTaillights,
           IntensityBrakeLights, IntensityReverseLights, SmoothingRate, _carLightsState, _shaderMetadata,
           _forceFakeLight, _fakeLight, FakeCarLightLightenPositionOffset, FakeCarLightLightenColor,
           FakeCarLightLightenIntensity, FakeCarLightLightenRangeMin, FakeCarLightLightenRangeMax,
           FakeCarLightLightenSpotAngle)

    float Visibility = 1;  // set by the car's visibility manager

    ::CarLightsState CarLightsState() const { return _carLightsState; }
    void SetCarLightsState(::CarLightsState value);
    bool ForceFakeLight() const { return _forceFakeLight; }
    void SetForceFakeLight(bool value);
    bool IsLocalPlayerLights() const { return _isLocalPlayerLights; }
    bool IsUsingFakeLightProxy() const { return _isUsingFakeLight; }
    int AssignedStencilRefForCheapLights() const { return _assignedStencilRefForCheapLights; }
    void SetAssignedStencilRefForCheapLights(int value);

    void SetCarComponents(const CarComponents& carComponents) override;
    void SetCarDriver(const std::shared_ptr<CarDriver>& carDriver) override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override { UpdateLights(); }

private:
    struct CarLightsPropertyBlock;
    struct SmoothedFloat {
        float Value = 0, Target = 0;
        void SmoothToTarget(float rate);
    };
    void SetUpProxyMaterials();
    void UpdateLights();
    void UpdateProxy();

    ::CarLightsState _carLightsState = ::CarLightsState::Off;
    Ref<QvrShaderMetadata> _shaderMetadata;
    bool _forceFakeLight = false;
    Ref<SceneObject> _fakeLight;
    CarPropertyBlock<CarLightsPropertyBlock> _carLightsMpb;
    SmoothedFloat _lightValue, _reverseValue, _brakeValue;
    bool _isLocalPlayerLights = false;
    bool _isUsingFakeLight = false;
    int _assignedStencilRefForCheapLights = 255;
    bool _stencilMaterialsManaged = false;
    std::vector<Ref<Material>> _managedStencilMaterials;  // the proxy's own copies
};
