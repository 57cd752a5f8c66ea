// What a scene tells all shaders about its light.
#pragma once
#include "engine/scene/SceneObject.h"

// The axes of its object are the light's.
class LightDirection final : public Component {
public:
    void OnEnable() override;
    FIELDS(LightDirection)
};

// How wet roads look, each from 0 to 1.
class WetSurfaceSettings final : public Component {
public:
    float WetSurfaceAmount = 0, WetSurfaceSmoothness = 0, WetSurfaceNormalAmount = 0;
    void Update() override;
    FIELDS(WetSurfaceSettings, WetSurfaceAmount, WetSurfaceSmoothness, WetSurfaceNormalAmount)
};
