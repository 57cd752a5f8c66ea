// Places and moments can tint the air: volumes ask for a shift of its hue, saturation and value, and each camera's air
// eases towards it.
#pragma once
#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/RenderFeature.h"
#include "engine/render/Volume.h"

struct ModifyFogColorVolume final : VolumeOverride {
    VolumeValue HueShift, SaturationShift, ValueShift;  // each from -1 to 1
    FIELDS_OF_DERIVED(ModifyFogColorVolume, VolumeOverride, HueShift, SaturationShift, ValueShift)
};

class ModifyFogColorPass final : public RenderPass {
public:
    float ChangeRate = 1;  // of a shift, a second

    ModifyFogColorPass() : RenderPass("ModifyFogColorPass", RenderPoint::BeforeRendering) {}
    void Execute(Camera& camera, CommandBuffer& commands) override;

    // One step from a shift towards another; the hue goes the shorter way round.
    static Vec3 Approach(Vec3 current, Vec3 asked, float most);
    static Vec3 Shifted(Vec3 colour, Vec3 shift);  // as screens show colours

private:
    Vec3& ShiftOf(const Camera& camera);
    std::vector<std::pair<Ref<Camera>, Vec3>> _hsvShiftCurrentPerCamera;
};

class ModifyFogColorVolumeFeature final : public RenderFeature {
public:
    explicit ModifyFogColorVolumeFeature(float changeRate) { _pass.ChangeRate = changeRate; }
    void AddPasses(Camera&, std::vector<RenderPass*>& passes) override { passes.push_back(&_pass); }

private:
    ModifyFogColorPass _pass;
};
