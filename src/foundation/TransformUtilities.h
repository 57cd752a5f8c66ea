// Places things on others and measures rectangles of the interface.
#pragma once
#include "engine/ui/RectTransform.h"
#include "foundation/PosAndRot.h"

class TransformUtilities {
public:
    static void AlignWith(SceneObject& transform, const SceneObject& otherTransform, bool localScale = false) {
        transform.SetPose(otherTransform.WorldPose());
        if (localScale) transform.SetLocalScale(otherTransform.LocalScale());
    }
    static void AlignWith(SceneObject& transform, const PosAndRot& posAndRot) { transform.SetPose(posAndRot); }
    // Nothing happens to an object without a rectangle.
    static void StretchFillParent(SceneObject& transform) {
        if (auto* rectangle = transform.GetComponent<RectTransform>()) rectangle->StretchFillParent();
    }

    static Bounds GetWorldBounds(const RectTransform& transform) {
        Bounds bounds;
        for (const Vec3& corner : transform.WorldCorners()) bounds.Add(corner);
        return bounds;
    }
    // From the bottom left corner to the top right one.
    static Rect GetWorldRect(const RectTransform& transform) {
        const auto corners = transform.WorldCorners();
        return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
    }
    // In the units of the other, from its bottom left corner.
    static Rect RectRelativeTo(const RectTransform& transform, const RectTransform& to) {
        const Rect a = GetWorldRect(transform), b = GetWorldRect(to);
        const Vec2 scale = to.Size() / b.Size(), place = (a.Min() - b.Min()) * scale, size = a.Size() * scale;
        return {place.x, place.y, size.x, size.y};
    }
};
