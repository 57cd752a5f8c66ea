// Shows the canvases on the screen, over all that the cameras drew. Each goes to the graphics card again only after it
// has changed.
#pragma once
#include <map>

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/ui/Canvas.h"

class CanvasRenderer {
public:
    static void DrawAll();
    // Over what the picture shows already. The screen's height fills it, and its middle is the picture's.
    static void DrawInto(const Canvas& canvas, RenderTexture& picture);
    static const VertexLayout& Layout();  // of all that canvases draw

private:
    struct Uploaded {
        Ref<const CanvasDrawing> drawing;
        Owned<Mesh> mesh = MakeOwned<Mesh>();
        int version = -1;
    };
    static CanvasRenderer& Instance();
    void Prepare();
    void Draw(const CanvasDrawing& drawing);
    void UpdateAtlas();

    Owned<Material> _plain = MakeOwned<Material>("Interface"), _colour = MakeOwned<Material>("InterfaceColour");
    Owned<Texture> _atlas;
    int _atlasChanges = -1;
    std::map<const CanvasDrawing*, Uploaded> _uploaded;
};
