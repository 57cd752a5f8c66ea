#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/input/Devices.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/CanvasRenderer.h"
#include "engine/ui/LayoutPasses.h"

REGISTER_TYPE(Canvas);
REGISTER_TYPE(CanvasScaler);

namespace {
struct Canvases {
    std::vector<Ref<Canvas>> active;
    int stamp = 0, atlasVersion = 0;
    Vec2 screen{0};  // for which the scalers were applied
};
Canvases& Known() {
    static auto& canvases = *new Canvases;
    return canvases;
}
}  // namespace

int Canvas::Stamp() { return Known().stamp; }

RectTransform& Canvas::Rectangle() const { return Owner().GetOrAddComponent<RectTransform>(); }

Canvas* Canvas::Above(const SceneObject* object) {
    for (; object; object = object->Parent())
        if (auto* canvas = object->GetComponent<Canvas>(); canvas && canvas->IsEnabled()) return canvas;
    return nullptr;
}

Canvas* Canvas::Outer() const {
    if (std::exchange(_outerStamp, Stamp()) != Stamp()) _outer = Above(Owner().Parent());
    return _outer.Get();
}

const Canvas& Canvas::Root() const {
    const auto* canvas = this;
    while (const auto* outer = canvas->Outer()) canvas = outer;
    return *canvas;
}

void Canvas::Changed() {
    ++Known().stamp;
    for (auto* canvas = this; canvas; canvas = canvas->Outer()) canvas->MarkDirty(), canvas->MarkForLayout();
}

void Canvas::SetSortingOrder(int order) { _sortingOrder = order; }
void Canvas::SetOverridesSorting(bool overrides) {
    if (_overridesSorting == overrides) return;
    _overridesSorting = overrides;
    Changed();
}

void Canvas::OnEnable() {
    CanvasRenderer::Start();
    Known().active.push_back(this);
    Changed();
    if (auto* scaler = Owner().GetComponent<CanvasScaler>())
        scaler->Apply();
    else
        SetScaleFactor(_scaleFactor);
}

void Canvas::OnDisable() {
    std::erase(Known().active, this);
    Changed();
}

std::vector<Canvas*> Canvas::All() {
    std::vector<Canvas*> all;
    for (const auto& canvas : Known().active)
        if (canvas && canvas->IsDrawnApart()) all.push_back(canvas.Get());
    std::ranges::stable_sort(all, {}, &Canvas::_sortingOrder);
    return all;
}

void Canvas::SetScaleFactor(float factor) {
    _scaleFactor = factor > 0 ? factor : 1;
    if (Outer()) return;
    const Vec2 screen = Devices::ScreenSize();
    auto& rectangle = Rectangle();
    rectangle.SetAnchors(Vec2{0}, Vec2{0});
    rectangle.SetPivot(Vec2{0.5f});
    rectangle.SetSizeDelta(screen / _scaleFactor);
    rectangle.SetAnchoredPosition(screen / 2.0f);
    Owner().SetLocalScale(Vec3{_scaleFactor});
}

void CanvasScaler::Apply() {
    auto* canvas = Owner().GetComponent<Canvas>();
    if (!canvas) return;
    if (UiScaleMode == ScaleMode::ConstantPixelSize) {
        canvas->SetScaleFactor(1);
        return;
    }
    const Vec2 share = Devices::ScreenSize() / ReferenceResolution;
    switch (ScreenMatchMode) {
        case MatchMode::Expand:
            canvas->SetScaleFactor(std::min(share.x, share.y));
            break;
        case MatchMode::Shrink:
            canvas->SetScaleFactor(std::max(share.x, share.y));
            break;
        case MatchMode::MatchWidthOrHeight:
            canvas->SetScaleFactor(
                std::exp2(std::log2(share.x) * (1 - MatchWidthOrHeight) + std::log2(share.y) * MatchWidthOrHeight));
            break;
    }
}

Ray Canvas::RayThrough(Vec2 screenPoint) const { return {{screenPoint, -1e4f}, Forward}; }
Vec2 Canvas::WorldToScreen(Vec3 position) const { return Vec2(position); }

// -------------------------------------------------------------------------------------------------------------- update

void Canvas::LayOut() {
    if (!std::exchange(_needsLayout, false)) return;
    // Inner layouts may change what outer ones measured; a few rounds settle any that can be settled.
    for (int round = 0; round < 10 && LayoutPasses(*this).Run(); ++round) {
    }
}

void Canvas::Build() {
    const auto before = _drawing.inner;
    _drawing.Build(*this, _view);
    for (const auto& [canvas, view] : _drawing.inner)
        if (canvas) canvas->TakeView(view);
    for (const auto& [canvas, view] : before)
        if (canvas && !std::ranges::count(_drawing.inner, canvas, &CanvasDrawing::Inner::canvas))
            canvas->TakeView({.alpha = 0});
    _isDirty = false;
}

void Canvas::TakeView(const CanvasView& view) {
    if (_view == view) return;
    _view = view;
    MarkDirty();
}

void Canvas::ForceUpdateAll() {
    auto& canvases = Known();
    if (canvases.screen != Devices::ScreenSize()) {
        canvases.screen = Devices::ScreenSize();
        for (const auto& canvas : std::vector(canvases.active)) {
            if (!canvas) continue;
            if (auto* scaler = canvas->Owner().GetComponent<CanvasScaler>())
                scaler->Apply();
            else
                canvas->SetScaleFactor(canvas->_scaleFactor);
        }
    }
    // When the atlas had to be made anew, what was built before shows the wrong parts of it.
    do {
        if (canvases.atlasVersion != Atlas::Version())
            for (const auto& canvas : canvases.active)
                if (canvas) canvas->MarkDirty();
        canvases.atlasVersion = Atlas::Version();
        for (std::size_t i = 0; i < canvases.active.size(); ++i)
            if (auto* canvas = canvases.active[i].Get(); canvas && !canvas->Outer()) canvas->LayOut();
        // Outer ones tell inner ones what they leave of them.
        for (int round = 0; round < 8; ++round) {
            bool isDone = true;
            for (const auto& canvas : canvases.active)
                if (canvas && canvas->_isDirty) canvas->Build(), isDone = false;
            if (isDone) break;
        }
    } while (canvases.atlasVersion != Atlas::Version());
}
