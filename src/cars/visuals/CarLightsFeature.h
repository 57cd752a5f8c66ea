// Tells the shaders of the world which cars' lamps shine near the camera: the sixteen nearest, or fewer where the
// quality settings say so. Cars with the cheap proxy are counted apart.
#pragma once
#include <list>

#include "cars/visuals/CarLights.h"
#include "engine/render/RenderFeature.h"
#include "foundation/Scopes.h"

class CarLightsFeature final : public RenderFeature, public CarLightList {
public:
    static constexpr int MostCarLights = 16;
    static constexpr float CulledDistance = 100, FadeDistance = 50;  // beyond it none; from there on they fade

    CarLightsFeature();
    void AddPasses(Camera& camera, std::vector<RenderPass*>& passes) override;
    void FrameEnded() override;

    static Scope CarLightLimitScope(int maxCarLights);  // the smallest of those held counts

private:
    class Pass final : public RenderPass {
    public:
        Pass() : RenderPass("CarLightsFeature", RenderPoint::BeforeOpaque) {}
        void Execute(Camera& camera, CommandBuffer& commands) override;
    };
    static std::list<int> CarLightLimits;
    Pass _pass;
};
