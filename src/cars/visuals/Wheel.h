// The model of a wheel under one of the car's mounts: its rim's size and offset, a spinner that turns by itself, and
// the paint of rim, spokes, calliper and tyre.
#pragma once
#include "cars/visuals/WheelVisualiser.h"
#include "cars/visuals/properties/QvrMaterialPropertyManager.h"
#include "cars/visuals/properties/QvrShaderMetadata.h"
#include "engine/assets/Assets.h"
#include "gamedata/carbuild/CarWheels.h"

// Marks where the factory puts wheels.
class WheelAnchor final : public Component {
public:
    bool IsFrontWheel = false;
    FIELDS(WheelAnchor, IsFrontWheel)
};

// Holds what a tyre shows; it does nothing by itself.
class TireTextureManager final : public Component {
public:
    FIELDS(TireTextureManager, _tireTexture, _tireNmaoTexture, _shaderMetadata)

private:
    AssetReference<Texture> _tireTexture, _tireNmaoTexture;
    Ref<QvrShaderMetadata> _shaderMetadata;
};

class Wheel final : public Component,
                    public ICarBuildReceiver,
                    public ICarComponentsReceiver,
                    public ICounterWheelVisualiserRotation {
public:
    static constexpr float RimOffsetScaleFactor = 10;  // offsets are written ten times as large

    bool IsFrontWheel() const { return _isFrontWheel; }
    void SetIsFrontWheel(bool value) { _isFrontWheel = value; }

    void SetCarBuild(const CarBuild& carBuild) override;
    void SetCarComponents(const CarComponents& carComponents) override;
    void SetupForIconCapture(const CarBuild& carBuild, QvrMaterialPropertyManager& manager);
    void UpdateAll();
    void UpdateRotation(Quat counteredWorldRotation) override;

    // For authors: finds the bones by their names.
    bool IsMissingRimBones() const { return !_rimSizeBone || !_rimOffsetBone; }
    bool AutoSetupAvailable() const { return IsMissingRimBones() || !_spinnerBone; }
    void AutoSetup();

    void OnEnable() override { UpdateAll(); }
    void Update() override;
    FIELDS(Wheel, _rimSize, _rimOffset, _spinnerSpeed, _rimSizeMin, _rimSizeMax, _rimOffsetNegative, _rimOffsetPositive,
           _rimSizeBone, _rimOffsetBone, _spinnerBone, _shaderMetadata)

private:
    struct WheelMpb;
    void UpdateRig();
    void UpdatePropertyBlock();
    void CollectChildRenderers();

    float _rimSize = 0, _rimOffset = 0;  // -1 to 1
    float _spinnerSpeed = 0;
    Paint _wheelRimPaint, _wheelSpokePaint;
    Colour _caliperPaintColor;
    HeldAsset<Texture> _tireTexture, _tireNmaoTexture;
    float _rimSizeMin = 0.7f, _rimSizeMax = 1;
    float _rimOffsetNegative = -0.1f, _rimOffsetPositive = 0.1f;
    Ref<SceneObject> _rimSizeBone, _rimOffsetBone, _spinnerBone;
    Ref<QvrShaderMetadata> _shaderMetadata;
    CarPropertyBlock<WheelMpb> _wheelMpb;
    bool _isFrontWheel = false;
    bool _childRenderersInit = false;
    std::vector<Ref<Renderer>> _childRenderers;
    float _spinnerRotation = 0;
    bool _hasCounterWorldRotation = false;
    Quat _counteredWorldRotation{1, 0, 0, 0};
};
