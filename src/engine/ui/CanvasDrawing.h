// All that a canvas shows, ready for the graphics card: triangles in the order in which they lie upon each other, cut
// at their masks, joined into few draws: what lies apart from all between may be drawn earlier.
#pragma once
#include "engine/core/Object.h"
#include "engine/glyphs/UiMesh.h"

class Material;
class Texture;

class CanvasDrawing final : public Object {
public:
    struct Draw {
        Ref<Material> material;          // none: the interface's own, the texture times the vertex colour
        Ref<Texture> texture;            // none: the shared atlas
        bool isPicture = false;          // has a texture, which may have ended since: then it is left out
        Ref<const CanvasDrawing> inner;  // of a canvas that lies there, in place of triangles
        std::uint32_t firstIndex = 0, indexCount = 0;
        bool isPlain = false;  // a large area of colour alone, on a processor that draws: it reads no texture
        Bounds area;

        bool IsDrawnAs(const Draw& other) const {
            return !inner && !other.inner && material == other.material && texture == other.texture &&
                   isPlain == other.isPlain;
        }
    };
    std::vector<UiVertex> vertices;  // in the world: pixels of the screen for an overlay
    std::vector<std::uint32_t> indices;
    std::vector<Draw> draws;
    int version = 0;  // differs after any change

    void BeginAnew();
    void Add(Draw draw);  // whose triangles are the last ones
};
