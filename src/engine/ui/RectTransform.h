// A rectangle of the interface. Its corners hang on two anchors, given as shares of the parent's rectangle; the pivot
// is the point that its position means, and around which it turns and scales.
//
// In a template an object has it as "rect", in distances from the parent's edges:
//   "rect": { "left": 48, "top": 160, "width": 520, "height": 314 }     at the top left
//   "rect": { "right": 48, "bottom": 24, "width": 300, "height": 112 }  at the bottom right
//   "rect": { "left": 0, "right": 0, "top": 24, "height": 96 }          as wide as its parent
//   "rect": { "width": 864, "height": 500 }                             in the middle; "x" and "y" move it from there
//   "rect": {}                                                          fills its parent
// "pivot": [0, 1] changes the pivot and nothing else. What a template changes of another one's rectangle may be as
// little as { "width": 400 }.
#pragma once
#include <array>
#include <vector>

#include "engine/data/Fields.h"
#include "engine/data/JsonValue.h"
#include "engine/scene/Placement.h"
#include "engine/scene/SceneObject.h"

class CanvasSurface;
enum class RectEdge { Left, Right, Top, Bottom };

class RectTransform final : public Component, public Placement {
public:
    // The one that an object has, if any: nothing else places objects.
    static RectTransform* On(const SceneObject& object) { return static_cast<RectTransform*>(object.GetPlacement()); }
    // That of a component's object, which gets one where it has none.
    static RectTransform& Of(const Component& part) {
        auto* rectangle = On(part.Owner());
        return rectangle ? *rectangle : part.Owner().AddComponent<RectTransform>();
    }

    Vec2 AnchorMin() const { return _anchorMin; }
    Vec2 AnchorMax() const { return _anchorMax; }
    Vec2 Pivot() const { return _pivot; }
    Vec2 AnchoredPosition() const { return _anchoredPosition; }  // of the pivot, from its share of the anchors
    Vec2 SizeDelta() const { return _sizeDelta; }                // by how much it is larger than its anchors' rectangle
    Vec2 OffsetMin() const { return _anchoredPosition - _sizeDelta * _pivot; }
    Vec2 OffsetMax() const { return _anchoredPosition + _sizeDelta * (Vec2{1} - _pivot); }
    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 pivot);
    void SetAnchoredPosition(Vec2 position);
    void SetSizeDelta(Vec2 delta);
    void SetOffsets(Vec2 min, Vec2 max);
    void SetSize(int axis, float size);  // with the anchors that it has
    void SetSize(Vec2 size);
    // Hangs it on one edge of its parent. The scale is the one that its size counts with.
    void SetInset(RectEdge edge, float inset, float size, float scale = 1);
    void StretchFillParent();

    // Where animations show it beside its place. Layouts neither see nor change it.
    Vec2 Shift() const { return _shift; }
    void SetShift(Vec2 shift);

    // In its own units, seen from the pivot.
    Rect GetRect() const;
    Vec2 Size() const { return GetRect().Size(); }
    std::array<Vec3, 4> WorldCorners() const;       // bottom left, top left, top right, bottom right
    Rect RectIn(const RectTransform& other) const;  // the rectangle around it in the other's units

    RectTransform* ParentRect() const;

    // The point of its plane that lies under a point of the screen. None while it is seen from its edge.
    std::optional<Vec2> ScreenToLocal(Vec2 screenPoint) const;
    Vec2 LocalToScreen(Vec2 localPoint) const;
    Rect OnScreen(const Rect& localArea) const;

    // Its layout, and that of all that depends on it, is worked out anew with the next canvas update.
    void MarkForLayout();
    // What is there is drawn anew with the next canvas update.
    void MarkForDrawing();
    void ForgetReach();  // after a change of what it shows or feels, see Reach.h

    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged() override;
    void OnChildrenChanged() override;
    Vec3 LocalPosition() override;
    void MoveTo(Vec3 localPosition) override;
    void ShapeChanged() override;
    void PoseChanged() override;
    Placement* AsPlacement() override { return this; }
    FIELDS(RectTransform, _anchorMin, _anchorMax, _pivot, _anchoredPosition, _sizeDelta, _shift)

    // The form above. The input names the place in a mistake.
    void Read(const JsonValue& json, JsonInput& input);

private:
    friend class LayoutPasses;
    friend class Reach;
    struct Distances;
    void Take(const Distances& given, int axis, JsonInput& input);
    Vec2 AnchorPoint() const;  // what the anchored position counts from, in the parent's units
    void Moved();
    void Resized();
    CanvasSurface* Surface() const;  // that it lies on, none while it is in no scene

    Vec2 _anchorMin{0.5f}, _anchorMax{0.5f}, _pivot{0.5f};
    Vec2 _anchoredPosition{0}, _sizeDelta{100};
    Vec2 _shift{0};
    Rect _rect;
    float _depth = 0;
    bool _needsLayout = true;
    bool _isLayoutRoot = false;  // while the passes run
    Vec2 _laidOutSize{-1};       // what its size was when its layout was last worked out
    Vec2 _laidOutIn{-1};         // and that of its parent, where it places itself by that
    // Holds while it is only moved.
    struct KnownReach {
        bool isKnown = false, isSeen = false;
        Bounds bounds;
        std::vector<Bounds> children;
        Mat4 pose{1};
        Rect area;
    };
    mutable KnownReach _reach;
    mutable Ref<CanvasSurface> _surface;
    mutable int _surfaceStamp = -1;
};
