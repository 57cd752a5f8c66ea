// All that a canvas shows, ready for the graphics card: triangles in the order in which they lie upon each other, cut
// at their masks, joined into as few draws as their materials and textures allow.
#pragma once
#include "engine/ui/UiMesh.h"

class Canvas;
class Material;
class Texture;

class CanvasDrawing {
public:
    struct Draw {
        Material* material = nullptr;  // none: the interface's own, the texture times the vertex colour
        Texture* texture = nullptr;    // none: the shared atlas
        std::uint32_t firstIndex = 0, indexCount = 0;
    };
    std::vector<UiVertex> vertices;  // in the world: pixels of the screen for an overlay
    std::vector<std::uint32_t> indices;
    std::vector<Draw> draws;
    int version = 0;  // differs after any change

    void Build(const Canvas& canvas);
};
