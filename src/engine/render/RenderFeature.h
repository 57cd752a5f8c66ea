// Additions to every camera's picture: passes that run at named points.
#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/graphics/CommandBuffer.h"

class Camera;

enum class RenderPoint { BeforeRendering, BeforeOpaque, AfterOpaque, AfterTranslucents, AfterPostProcessing };

class RenderPass {
public:
    RenderPass(std::string name, RenderPoint point) : _name(std::move(name)), _point(point) {}
    virtual ~RenderPass() = default;
    const std::string& Name() const { return _name; }
    RenderPoint Point() const { return _point; }

    // Write into the commands; they are executed right afterwards.
    virtual void Execute(Camera& camera, CommandBuffer& commands) = 0;

private:
    std::string _name;
    RenderPoint _point;
};

class RenderFeature {
public:
    virtual ~RenderFeature() = default;
    // For each camera, before it is drawn: which passes run. They live on in the feature.
    virtual void AddPasses(Camera& camera, std::vector<RenderPass*>& passes) = 0;
    virtual void FrameEnded() {}  // after the last camera of the frame

    // Features run in the order in which they came.
    static void Add(std::shared_ptr<RenderFeature> feature);
    static void Remove(const RenderFeature* feature);
    static std::vector<std::shared_ptr<RenderFeature>>& All();
};
