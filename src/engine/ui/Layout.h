// How rectangles agree on their sizes. A canvas update works out a changed layout in four passes over it: all measure
// their width, from the leaves up; all are placed across, from the top down; then the same for their height.
#pragma once
#include <array>

#include "engine/ui/RectTransform.h"

// Wants a size. Axis 0 is the width, 1 the height; -1 means that it has no wish.
class ILayoutElement {
public:
    virtual float Min(int axis) { return -1; }
    virtual float Preferred(int axis) { return -1; }
    virtual float Flexible(int axis) { return -1; }
    virtual int Priority() { return 0; }  // of several on one object the highest counts, then the largest wish
    virtual void MeasureHorizontal() {}
    virtual void MeasureVertical() {}

protected:
    ~ILayoutElement() = default;
};

// Places its own rectangle or its children.
class ILayoutController {
public:
    virtual void PlaceHorizontal() = 0;
    virtual void PlaceVertical() = 0;
    virtual bool PlacesItself() const { return false; }  // its own rectangle: before the controllers of the children

protected:
    ~ILayoutController() = default;
};

// What the elements on a rectangle want together; 0 where nobody wants anything.
struct LayoutWish {
    static float Min(const RectTransform& rectangle, int axis);
    static float Preferred(const RectTransform& rectangle, int axis);  // at least the minimum
    static float Flexible(const RectTransform& rectangle, int axis);
};

class LayoutElement final : public Component, public ILayoutElement {
public:
    bool IgnoreLayout() const { return _ignoreLayout; }
    void SetIgnoreLayout(bool ignores);
    void SetMin(int axis, float size) { Set(_min[std::size_t(axis)], size); }
    void SetPreferred(int axis, float size) { Set(_preferred[std::size_t(axis)], size); }
    void SetFlexible(int axis, float size) { Set(_flexible[std::size_t(axis)], size); }

    float Min(int axis) override { return _min[std::size_t(axis)]; }
    float Preferred(int axis) override { return _preferred[std::size_t(axis)]; }
    float Flexible(int axis) override { return _flexible[std::size_t(axis)]; }
    int Priority() override { return _priority; }
    void OnEnable() override;
    void OnDisable() override;
    FIELDS(LayoutElement, _ignoreLayout, _min, _preferred, _flexible, _priority)

private:
    void Set(float& value, float wanted);
    bool _ignoreLayout = false;
    std::array<float, 2> _min{-1, -1}, _preferred{-1, -1}, _flexible{-1, -1};
    int _priority = 1;
};

enum class ChildAlignment {
    UpperLeft,
    UpperCentre,
    UpperRight,
    MiddleLeft,
    MiddleCentre,
    MiddleRight,
    LowerLeft,
    LowerCentre,
    LowerRight
};
ENUM_NAMES(ChildAlignment, UpperLeft, UpperCentre, UpperRight, MiddleLeft, MiddleCentre, MiddleRight, LowerLeft,
           LowerCentre, LowerRight)
// 0, 0.5 or 1, from the left and from the top.
inline Vec2 SharesOf(ChildAlignment alignment) { return Vec2(int(alignment) % 3, int(alignment) / 3) / 2.0f; }
