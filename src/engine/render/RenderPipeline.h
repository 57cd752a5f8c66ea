// Draws every frame: each camera in its order, then the interface. Without a graphics device it does nothing.
#pragma once
#include "engine/render/CommandBuffer.h"

class Camera;

class RenderPipeline {
public:
    static void DrawFrame(void (*drawInterface)());  // which goes onto the screen, over everything
    static void SetResting(bool isResting);          // frames pass without being drawn
    static void Draw(Camera& camera);                // now, into its target
};
