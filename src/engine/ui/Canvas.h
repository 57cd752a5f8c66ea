// A layer of the interface: all rectangles below it, laid out and drawn together.
//
// A position in the world is a pixel of the screen, the origin at the bottom left. Its rectangle has the screen's size
// in units of the scaler. Nothing is laid out, built or sent anew while nothing changes.
#pragma once
#include "engine/ui/CanvasWalk.h"
#include "engine/ui/RectTransform.h"

class Canvas final : public CanvasSurface {
public:
    int SortingOrder() const { return _sortingOrder; }  // higher ones lie above and are touched first
    void SetSortingOrder(int order) { _sortingOrder = order; }
    float ScaleFactor() const { return Root()._scaleFactor; }  // screen pixels to a unit
    void SetScaleFactor(float factor);
    RectTransform& Rectangle() const;

    // All that draw, from the lowest to the highest.
    static std::vector<Canvas*> All();
    // The one of them that shows a part of the interface, none while it is in no scene.
    static Canvas* Of(const Component& part);
    Canvas& Root() const { return static_cast<Canvas&>(CanvasSurface::Root()); }  // all surfaces are canvases
    // Brings layout and geometry of every canvas up to date. Each frame does it once, at its CanvasLayout point.
    static void ForceUpdateAll();

    void OnEnable() override;
    void OnDisable() override;
    FIELDS_OF_DERIVED(Canvas, CanvasSurface, _sortingOrder)

private:
    void LayOut();
    void Build();
    int _sortingOrder = 0;
    float _scaleFactor = 1;
    std::vector<CanvasWalk::Inner> _inner;  // drawn with what is left of them here
};

// How many pixels make a unit.
class CanvasScaler final : public Component {
public:
    enum class ScaleMode { ConstantPixelSize, ScaleWithScreenSize };
    // Match goes between the screen's width and height; Expand keeps at least the reference in both directions,
    // Shrink at most.
    enum class MatchMode { MatchWidthOrHeight, Expand, Shrink };

    ScaleMode UiScaleMode = ScaleMode::ScaleWithScreenSize;
    Vec2 ReferenceResolution{1920, 1080};
    MatchMode ScreenMatchMode = MatchMode::Expand;
    float MatchWidthOrHeight = 0;  // 0: the width alone decides, 1: the height

    void Apply();  // after a change of the values above; a new size of the screen does it too
    void OnEnable() override { Apply(); }
    FIELDS(CanvasScaler, UiScaleMode, ReferenceResolution, ScreenMatchMode, MatchWidthOrHeight)
};
ENUM_NAMES(CanvasScaler::ScaleMode, ConstantPixelSize, ScaleWithScreenSize)
ENUM_NAMES(CanvasScaler::MatchMode, MatchWidthOrHeight, Expand, Shrink)
