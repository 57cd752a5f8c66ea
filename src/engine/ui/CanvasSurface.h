// A canvas as all that lies on it knows it: rectangles note here what has changed, and the next canvas update works it
// off.
#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasDrawing.h"
#include "engine/ui/Clip.h"

// What the groups, masks and animations above an object leave of it.
struct CanvasView {
    float alpha = 1;
    Vec2 shift{0};  // by how much animations move it: that alone may fall between pixels
    std::shared_ptr<const ClipShape> clip;
    friend bool operator==(const CanvasView& a, const CanvasView& b);
};

class CanvasSurface : public Component {
public:
    static CanvasSurface* Above(const SceneObject* object);  // the nearest that is on, at the object itself or above it
    // Differs after any came, went or changed its kind: what rectangles remember of theirs is old then.
    static int Stamp();

    void MarkForDrawing() { _needsDrawing = true; }
    void MarkForLayout() { Root()._needsLayout = true; }  // layouts reach through canvases that lie in each other

    // A canvas inside another one keeps busy parts of a view apart: each is built anew only when something in it
    // changes. It is drawn at its place in the outer one unless this is set, and fades, is cut and takes touches as all
    // does that lies there.
    void SetOverridesSorting(bool overrides);
    // Whether it is a layer of its own: not one inside another that is drawn at its place there.
    bool IsDrawnApart() const { return _overridesSorting || !Outer(); }
    CanvasSurface* Outer() const;
    CanvasSurface& Root() const;

    const CanvasDrawing& Drawing() const { return *_drawing; }
    void TakeView(const CanvasView& view);  // from the outer one

    void OnEnable() override { Changed(); }
    void OnDisable() override { Changed(); }
    FIELDS(CanvasSurface, _overridesSorting)

protected:
    bool _needsDrawing = true, _needsLayout = true;
    Owned<CanvasDrawing> _drawing = MakeOwned<CanvasDrawing>();
    CanvasView _view;

private:
    void Changed();
    bool _overridesSorting = false;
    mutable Ref<CanvasSurface> _outer;
    mutable int _outerStamp = -1;
};
