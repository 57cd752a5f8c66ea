// Draws every frame: each camera in its order, then the interface. Without a graphics device it does nothing.
#pragma once
#include <vector>

#include "engine/core/Event.h"
#include "engine/render/CommandBuffer.h"

class Camera;
class Renderer;

class RenderPipeline {
public:
    static void DrawFrame();
    static void SetResting(bool isResting);  // frames pass without being drawn
    static void Draw(Camera& camera);

    // After the cameras, onto the screen: what is drawn here lies over everything.
    static Event<> OnDrawInterface;

    // Those that are on.
    static std::vector<Camera*>& Cameras();
    static std::vector<Renderer*>& Renderers();
};
