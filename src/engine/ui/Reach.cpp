#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

static const Bounds Everything{Vec3{-1e9f}, Vec3{1e9f}};  // can still be reckoned with

Bounds RectTransform::Reach(bool isSeen) const {
    const Mat4& pose = Owner().LocalToWorld();
    auto& known = _reach;
    if (!known.isKnown || known.isSeen < isSeen || known.area != _rect || known.pose[0] != pose[0] ||
        known.pose[1] != pose[1] || known.pose[2] != pose[2]) {
        known.children.clear();
        const Bounds bounds = MeasureReach(isSeen, known.children);
        known.isKnown = bounds != Everything, known.isSeen = isSeen;
        known.bounds = bounds, known.pose = pose, known.area = _rect;
    }
    const Vec3 moved = Vec3(pose[3] - known.pose[3]);
    return {known.bounds.min + moved, known.bounds.max + moved};
}

bool RectTransform::MayReach(std::size_t child, const Bounds& area) const {
    if (!_reach.isKnown || child >= _reach.children.size()) return true;
    const Bounds& reach = _reach.children[child];
    const Vec4 moved = Owner().LocalToWorld()[3] - _reach.pose[3];
    return reach.min.x + moved.x <= area.max.x && reach.max.x + moved.x >= area.min.x &&
           reach.min.y + moved.y <= area.max.y && reach.max.y + moved.y >= area.min.y;
}

Bounds RectTransform::MeasureReach(bool isSeen, std::vector<Bounds>& children) const {
    for (auto* component : Owner().Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (component->As<Canvas>()) return Everything;  // what changes there says nothing to what is above it
        if (const auto* group = component->As<CanvasGroup>())
            isSeen = (isSeen || group->IgnoresParentGroups()) && group->Alpha() > 0;
    }
    Bounds bounds;
    const auto add = [&](const Rect& area) {
        for (const Vec2& corner : {area.Min(), area.Max(), Vec2{area.x, area.Top()}, Vec2{area.Right(), area.y}})
            bounds.Add(Owner().ToWorld({corner, 0}));
    };
    for (auto* component : Owner().Components()) {
        const auto* graphic = component->As<Graphic>();
        if (!graphic || !component->IsActiveAndEnabled()) continue;
        if (!graphic->IsMaskable) return Everything;
        const Vec4& padding = graphic->RaycastPadding();
        add({_rect.x + padding.x, _rect.y + padding.y, _rect.width - padding.x - padding.z,
             _rect.height - padding.y - padding.w});
        if (const auto drawn = graphic->DrawnArea())
            add(*drawn);
        else if (isSeen)
            return Everything;  // until it has been drawn once
    }
    const bool isList = Owner().Children().size() > 8;
    for (const auto* child : Owner().Children()) {
        const auto* rectangle = static_cast<const RectTransform*>(child->GetPlacement());
        const Bounds below = !child->ActiveSelf() ? Bounds{} : rectangle ? rectangle->Reach(isSeen) : Everything;
        if (isList) children.push_back(below);
        if (below == Everything) return Everything;
        if (!below.IsEmpty()) bounds.Add(below);
    }
    return bounds;
}

void RectTransform::ForgetReach() {
    // Where it is not known, nothing above knows its own either.
    for (const auto* object = &Owner(); object; object = object->Parent()) {
        auto* rectangle = static_cast<RectTransform*>(object->GetPlacement());
        if (rectangle && !std::exchange(rectangle->_reach.isKnown, false)) return;
    }
}
