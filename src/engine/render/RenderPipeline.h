// Draws every frame: each camera in its order, then the interface. Without a graphics device it does nothing.
#pragma once
#include "engine/core/Event.h"
#include "engine/render/CommandBuffer.h"

class Camera;

class RenderPipeline {
public:
    static void DrawFrame();
    static void SetResting(bool isResting);  // frames pass without being drawn
    static void Draw(Camera& camera);        // now, into its target

    // After the cameras, onto the screen: what is drawn here lies over everything.
    static Event<> OnDrawInterface;
};
