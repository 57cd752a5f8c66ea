/*
 * Finds how canvases lie in each other and carries the marks for layout and drawing between them.
 * A global stamp tells when remembered outer canvases are old.
 */
#include "engine/ui/CanvasSurface.h"

static int stamp = 0;
int CanvasSurface::Stamp() { return stamp; }

bool operator==(const CanvasView& a, const CanvasView& b) {
    return a.alpha == b.alpha && a.shift == b.shift && (a.clip == b.clip || (a.clip && b.clip && *a.clip == *b.clip));
}

CanvasSurface* CanvasSurface::Above(const SceneObject* object) {
    for (; object; object = object->Parent())
        if (auto* surface = object->GetComponent<CanvasSurface>(); surface && surface->IsEnabled()) return surface;
    return nullptr;
}

CanvasSurface* CanvasSurface::Outer() const {
    // Climbs the parents again only if the stamp has moved since the last call.
    if (std::exchange(_outerStamp, stamp) != stamp) _outer = Above(Owner().Parent());
    return _outer.Get();
}

CanvasSurface& CanvasSurface::Root() const {
    auto* surface = const_cast<CanvasSurface*>(this);
    while (auto* outer = surface->Outer()) surface = outer;
    return *surface;
}

void CanvasSurface::Changed() {
    // Has to come before the loop, as Outer() would otherwise go by what it remembers from before
    // the change.
    ++stamp;
    for (auto* surface = this; surface; surface = surface->Outer())
        surface->_needsDrawing = surface->_needsLayout = true;
}

void CanvasSurface::SetOverridesSorting(bool overrides) {
    if (_overridesSorting == overrides) return;
    _overridesSorting = overrides;
    Changed();
}

void CanvasSurface::TakeView(const CanvasView& view) {
    // An equal view leaves no mark, which lets the rounds of building come to an end.
    if (_view == view) return;
    _view = view;
    MarkForDrawing();
}
