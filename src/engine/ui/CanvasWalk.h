// Goes over all that lies on a canvas, from the lowest to the highest, and puts it into the canvas's drawing.
#pragma once
#include "engine/ui/CanvasSurface.h"

class Graphic;

class CanvasWalk {
public:
    // A canvas on the way: it draws itself, with what is left of it there.
    struct Inner {
        Ref<CanvasSurface> canvas;
        CanvasView view;
    };
    CanvasWalk(const CanvasSurface& canvas, float scaleFactor, CanvasDrawing& drawing)
        : _canvas(canvas), _scaleFactor(scaleFactor), _drawing(drawing) {}
    std::vector<Inner> Run(const CanvasView& view);

private:
    void Visit(SceneObject& object, const CanvasView& above);
    void Emit(Graphic& graphic, const CanvasView& view);
    // Adds the graphic's triangles, as far as a mask leaves them, and says around what they lie.
    std::optional<Bounds> AddTriangles(const UiMesh& mesh, const Mat4& toWorld, float alpha, const ClipShape* clip);

    const CanvasSurface& _canvas;
    const float _scaleFactor;
    CanvasDrawing& _drawing;
    std::vector<Inner> _inner;
};
