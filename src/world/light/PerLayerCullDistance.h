// How far cameras of each kind see the things of a layer.
#pragma once
#include <map>

#include "engine/assets/Assets.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderFeature.h"

struct LayerToDistance {
    std::string Layer;                    // its name
    float Distance = 0;                   // metres; 0: as far as the camera sees
    std::vector<CameraKind> CameraTypes;  // none: the game's alone

    bool Valid() const { return !Layer.empty(); }
    int LayerIndex() const;  // -1 where there is no such layer
    FIELDS(LayerToDistance, Layer, Distance, CameraTypes)
};

class PerLayerCullDistanceSettings final : public Asset {
public:
    // Where a layer comes twice, the first counts.
    const std::vector<LayerToDistance>& GetCullDistances(CameraKind cameraType);
    FIELDS(PerLayerCullDistanceSettings, _cullDistances)

private:
    void UpdateData();
    std::vector<LayerToDistance> _cullDistances;
    std::map<CameraKind, std::vector<LayerToDistance>> _sanitizedCameraTypeToCullDistance;
};

class PerLayerCullDistanceFeature final : public RenderFeature {
public:
    Ref<PerLayerCullDistanceSettings> Settings;  // none: those of the pack; without any, cameras keep their own
    void AddPasses(Camera& camera, std::vector<RenderPass*>&) override;

private:
    bool _isSought = false;
    HeldAsset<PerLayerCullDistanceSettings> _found;
};
