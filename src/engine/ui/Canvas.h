// A layer of the interface: all rectangles below it, laid out and drawn together.
//
// A position in the world is a pixel of the screen, the origin at the bottom left. Its rectangle
// has the screen's size in units of the scaler. Nothing is laid out, built or sent anew while nothing changes.
#pragma once
#include <vector>

#include "engine/ui/CanvasDrawing.h"
#include "engine/ui/RectTransform.h"

class Canvas final : public Component {
public:
    int SortingOrder() const { return _sortingOrder; }  // higher ones lie above and are touched first
    void SetSortingOrder(int order);
    // A canvas inside another one keeps busy parts of a view apart: each is built anew only when something in it
    // changes. It is drawn at its place in the outer one unless this is set, and fades, is cut and takes touches as all
    // does that lies there.
    bool OverridesSorting() const { return _overridesSorting; }
    void SetOverridesSorting(bool overrides);

    float ScaleFactor() const { return Root()._scaleFactor; }  // screen pixels to a unit
    void SetScaleFactor(float factor);
    RectTransform& Rectangle() const;

    // All that draw, from the lowest to the highest.
    static std::vector<Canvas*> All();
    // Brings layout and geometry of every canvas up to date. Each frame does it once, at its CanvasLayout point.
    static void ForceUpdateAll();

    void MarkDirty() { _isDirty = true; }
    void MarkForLayout() { _needsLayout = true; }
    const CanvasDrawing& Drawing() const { return _drawing; }
    // Whether it is a layer of its own: not one inside another that is drawn at its place there.
    bool IsDrawnApart() const { return _overridesSorting || !Outer(); }
    Canvas* Outer() const;
    const Canvas& Root() const;
    Canvas& Root() { return const_cast<Canvas&>(std::as_const(*this).Root()); }
    static Canvas* Above(const SceneObject* object);  // the nearest that is on, at the object itself or above it
    // Differs after any canvas came, went or changed its kind: what rectangles remember of theirs is old then.
    static int Stamp();

    // What lies under a point of the screen, and where a point of the world is seen.
    Ray RayThrough(Vec2 screenPoint) const;
    Vec2 WorldToScreen(Vec3 position) const;

    void OnEnable() override;
    void OnDisable() override;
    FIELDS(Canvas, _sortingOrder, _overridesSorting)

private:
    void LayOut();
    void Build();
    void TakeView(const CanvasView& view);
    void Changed();
    int _sortingOrder = 0;
    bool _overridesSorting = false;

    float _scaleFactor = 1;
    bool _isDirty = true, _needsLayout = true;
    CanvasDrawing _drawing;
    CanvasView _view;  // what lies above leaves of it
    mutable Ref<Canvas> _outer;
    mutable int _outerStamp = -1;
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
