// The light under a car: which sides glow, in which colours, how it pulses. Where a side is dark, its plain shadow is
// shown instead. The patterns themselves are the shaders' work.
#pragma once
#include "cars/CarReceivers.h"
#include "cars/visuals/properties/QvrMaterialPropertyManager.h"
#include "cars/visuals/properties/QvrShaderMetadata.h"
#include "engine/assets/Assets.h"
#include "gamedata/carbuild/CarNeons.h"

class NeonManager final : public Component, public ICarBuildReceiver, public ICarComponentsReceiver {
public:
    Ref<SceneObject> WheelReference;  // how far the wheels are from the middle of the car
    Ref<SceneObject> FrontShadow, RearShadow, LeftShadow, RightShadow;
    Ref<SceneObject> FrontNeon, RearNeon, LeftNeon, RightNeon;
    FIELDS(NeonManager, WheelReference, FrontShadow, RearShadow, LeftShadow, RightShadow, FrontNeon, RearNeon, LeftNeon,
           RightNeon, _shaderMetadata)

    const CarNeons& Neons() const { return _neons; }
    void SetNeons(const CarNeons& neons);

    void SetCarBuild(const CarBuild& carBuild) override;
    void SetCarComponents(const CarComponents& carComponents) override;
    void Update() override;

private:
    struct NeonPropertyBlock;
    void UpdatePropertyBlock();
    void UpdateQuads();

    CarNeons _neons;
    HeldAsset<Texture> _pulseMask, _dualColorMask;
    Ref<QvrShaderMetadata> _shaderMetadata;
    CarPropertyBlock<NeonPropertyBlock> _neonMpb;
};

// Names the two quads of one side of the car.
class NeonAnchor final : public Component {
public:
    CarGroundQuadPosition Position = CarGroundQuadPosition::Other;
    Ref<SceneObject> ShadowQuad, NeonQuad;
    FIELDS(NeonAnchor, Position, ShadowQuad, NeonQuad)
};
