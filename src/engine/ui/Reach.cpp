/*
 * Works out a box in the world around a rectangle and what is below it, and keeps it in the
 * rectangle's _reach. Of measures again only if that box no longer fits, Measure calls Of for the
 * children, and MayTouch reads the boxes that Measure left for them. RectTransform::ForgetReach
 * drops a kept box after changes below.
 */
#include "engine/ui/Reach.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasSurface.h"
#include "engine/ui/Graphic.h"

static const Bounds Everything{Vec3{-1e9f}, Vec3{1e9f}};  // can still be reckoned with

Bounds Reach::Of(const RectTransform& rectangle, bool isSeen) {
    // Asked for before _rect is read, as it also brings that up to date.
    const Mat4& pose = rectangle.Owner().LocalToWorld();
    const Rect& area = rectangle._rect;
    auto& known = rectangle._reach;
    if (!known.isKnown || known.isSeen < isSeen || known.area != area || known.pose[0] != pose[0] ||
        known.pose[1] != pose[1] || known.pose[2] != pose[2]) {
        known.children.clear();
        const Bounds bounds = Measure(rectangle, isSeen, known.children);
        // An endless box does not count as known, so the next call looks again.
        known.isKnown = bounds != Everything, known.isSeen = isSeen;
        known.bounds = bounds, known.pose = pose, known.area = area;
    }
    // A mere shift needs no measuring: a left edge of 10 noted at x = 100 is 40 at x = 130. Just
    // after measuring the shift is zero, so Everything comes back exact, as the comparison in
    // Measure needs.
    const Vec3 moved = Vec3(pose[3] - known.pose[3]);
    return {known.bounds.min + moved, known.bounds.max + moved};
}

bool Reach::MayTouch(const RectTransform& rectangle, std::size_t child, const Bounds& area) {
    const auto& known = rectangle._reach;
    if (!known.isKnown || child >= known.children.size()) return true;
    const Bounds& reach = known.children[child];
    const Vec4 moved = rectangle.Owner().LocalToWorld()[3] - known.pose[3];
    return reach.min.x + moved.x <= area.max.x && reach.max.x + moved.x >= area.min.x &&
           reach.min.y + moved.y <= area.max.y && reach.max.y + moved.y >= area.min.y;
}

Bounds Reach::Measure(const RectTransform& rectangle, bool isSeen, std::vector<Bounds>& children) {
    const auto& object = rectangle.Owner();
    for (auto* component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (component->As<CanvasSurface>()) return Everything;  // what changes there says nothing to what is above it
        // Settled before the graphics are looked at. An alpha of 0 hides what is below, unless a
        // group further down ignores its parents.
        if (const auto* group = component->As<CanvasGroup>())
            isSeen = (isSeen || group->IgnoresParentGroups()) && group->Alpha() > 0;
    }
    Bounds bounds;
    const auto add = [&](const Rect& area) {
        for (const Vec2& corner : {area.Min(), area.Max(), Vec2{area.x, area.Top()}, Vec2{area.Right(), area.y}})
            bounds.Add(object.ToWorld({corner, 0}));
    };
    for (auto* component : object.Components()) {
        const auto* graphic = component->As<Graphic>();
        if (!graphic || !component->IsActiveAndEnabled()) continue;
        if (!graphic->IsMaskable) return Everything;
        const Vec4& padding = graphic->RaycastPadding();
        const Rect& area = rectangle._rect;
        // Padding counts inwards from left, bottom, right and top: 10 at the left and right of 100
        // leave 80.
        add({area.x + padding.x, area.y + padding.y, area.width - padding.x - padding.z,
             area.height - padding.y - padding.w});
        if (const auto drawn = graphic->DrawnArea())
            add(*drawn);
        else if (isSeen)
            return Everything;  // until it has been drawn once
    }
    const bool isList = object.Children().size() > 8;
    for (const auto* child : object.Children()) {
        const auto* placed = RectTransform::On(*child);
        const Bounds below = !child->ActiveSelf() ? Bounds{} : placed ? Of(*placed, isSeen) : Everything;
        // Inactive children take a place too, so that the index in MayTouch fits Children().
        if (isList) children.push_back(below);
        if (below == Everything) return Everything;
        if (!below.IsEmpty()) bounds.Add(below);
    }
    return bounds;
}
