/*
 * Keeps the list of enabled canvases and brings their layout and drawings up to date.
 * ForceUpdateAll applies the scale again when the screen's size has changed, lays out from the
 * outermost canvases, then builds the marked ones, and repeats all that if the atlas got a new
 * version meanwhile. Building one canvas hands the inner ones what is left of them, which may mark
 * those for drawing in turn. The list, the screen size and the atlas version are shared by all
 * canvases.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/glyphs/Atlas.h"
#include "engine/input/Devices.h"
#include "engine/ui/LayoutPasses.h"

REGISTER_TYPE(Canvas);
REGISTER_TYPE(CanvasScaler);

namespace {
struct Canvases {
    std::vector<Ref<Canvas>> active;
    int atlasVersion = 0;
    Vec2 screen{0};  // for which the scalers were applied
};
Canvases& Known() {
    // Made with new and not deleted, so it is still there for canvases that go while statics are
    // destroyed.
    static auto& canvases = *new Canvases;
    return canvases;
}
}  // namespace

RectTransform& Canvas::Rectangle() const { return RectTransform::Of(*this); }

void Canvas::OnEnable() {
    Known().active.push_back(this);
    CanvasSurface::OnEnable();
    if (auto* scaler = Owner().GetComponent<CanvasScaler>())
        scaler->Apply();
    else
        SetScaleFactor(_scaleFactor);
}

void Canvas::OnDisable() {
    std::erase(Known().active, this);
    CanvasSurface::OnDisable();
}

std::vector<Canvas*> Canvas::All() {
    std::vector<Canvas*> all;
    for (const auto& canvas : Known().active)
        if (canvas && canvas->IsDrawnApart()) all.push_back(canvas.Get());
    // Stable, so canvases of equal order keep the order in which they were enabled.
    std::ranges::stable_sort(all, {}, &Canvas::_sortingOrder);
    return all;
}

Canvas* Canvas::Of(const Component& part) {
    auto* surface = Above(&part.Owner());
    while (surface && !surface->IsDrawnApart()) surface = surface->Outer();
    return static_cast<Canvas*>(surface);
}

void Canvas::SetScaleFactor(float factor) {
    // Zero, negative and NaN factors become 1, since the size below is divided by it.
    _scaleFactor = factor > 0 ? factor : 1;
    // An inner canvas only remembers the factor: its rectangle is left to layout, and
    // ScaleFactor() reads the root's.
    if (Outer()) return;
    const Vec2 screen = Devices::ScreenSize();
    auto& rectangle = Rectangle();
    rectangle.SetAnchors(Vec2{0}, Vec2{0});
    rectangle.SetPivot(Vec2{0.5f});
    // With a screen of 1920x1080 and a factor of 1.5 the size is 1280x720; scaled by 1.5 around
    // its middle at (960, 540), it covers the screen exactly.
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
    // A screen of 1280x1080 against 1920x1080 gives shares of 0.667 and 1: Expand takes 0.667 for
    // a canvas of 1920x1620 units, Shrink takes 1 for 1280x1080.
    const Vec2 share = Devices::ScreenSize() / ReferenceResolution;
    switch (ScreenMatchMode) {
        case MatchMode::Expand:
            canvas->SetScaleFactor(std::min(share.x, share.y));
            break;
        case MatchMode::Shrink:
            canvas->SetScaleFactor(std::max(share.x, share.y));
            break;
        case MatchMode::MatchWidthOrHeight:
            // Mixed as logarithms, so that double and half cancel out: shares of 2 and 0.5 at a
            // match of 0.5 give 1, where a plain mean would give 1.25.
            canvas->SetScaleFactor(
                std::exp2(std::log2(share.x) * (1 - MatchWidthOrHeight) + std::log2(share.y) * MatchWidthOrHeight));
            break;
    }
}

// -------------------------------------------------------------------------------------------------------------- update

void Canvas::LayOut() {
    if (!std::exchange(_needsLayout, false)) return;
    // Inner layouts may change what outer ones measured; a few rounds settle any that can be settled.
    for (int round = 0; round < 10 && LayoutPasses(Owner()).Run(); ++round) {
    }
}

void Canvas::Build() {
    const auto before = std::exchange(_inner, CanvasWalk(*this, ScaleFactor(), *_drawing).Run(_view));
    for (const auto& [canvas, view] : _inner)
        if (canvas) canvas->TakeView(view);
    // A canvas that the last walk met and this one did not, e.g. as it is now masked away, gets an
    // alpha of 0, so that its next build empties its drawing.
    for (const auto& [canvas, view] : before)
        if (canvas && !std::ranges::count(_inner, canvas, &CanvasWalk::Inner::canvas)) canvas->TakeView({.alpha = 0});
    _needsDrawing = false;
}

void Canvas::ForceUpdateAll() {
    auto& canvases = Known();
    if (canvases.screen != Devices::ScreenSize()) {
        canvases.screen = Devices::ScreenSize();
        // Goes over a copy, so that the loop stays valid if applying a scale makes canvases come
        // or go.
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
                if (canvas) canvas->MarkForDrawing();
        // Noted before building, so that the condition at the end notices an atlas made anew
        // during it.
        canvases.atlasVersion = Atlas::Version();
        // By index, with the size read each time, because layout may enable canvases and so let
        // the list grow.
        for (std::size_t i = 0; i < canvases.active.size(); ++i)
            if (auto* canvas = canvases.active[i].Get(); canvas && !canvas->Outer()) canvas->LayOut();
        // Outer ones tell inner ones what they leave of them.
        for (int round = 0; round < 8; ++round) {
            bool isDone = true;
            for (const auto& canvas : canvases.active)
                if (canvas && canvas->_needsDrawing) canvas->Build(), isDone = false;
            if (isDone) break;
        }
    } while (canvases.atlasVersion != Atlas::Version());
}
