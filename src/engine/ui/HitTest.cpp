/*
 * Finds the objects under a point of the screen by walking down from each canvas. Collect leaves
 * out branches that the point cannot reach, carries the word of the canvas groups downwards and
 * adds hits from the lowest up; All turns that order round, and Topmost takes the first.
 */
#include "engine/ui/HitTest.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Reach.h"

namespace {

// All that a point hits, the lowest first.
void Collect(SceneObject& object, const Canvas& canvas, Vec2 point, bool takesPointers,
             std::vector<SceneObject*>& hits) {
    const auto* rectangle = RectTransform::On(object);
    if (rectangle) {
        const Bounds reach = Reach::Of(*rectangle, false);
        // Edges count as within here; the exact test is left to IsHit.
        if (point.x < reach.min.x || point.y < reach.min.y || point.x > reach.max.x || point.y > reach.max.y) return;
    }
    for (auto* component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (const auto* group = component->As<CanvasGroup>()) {
            // Blocking passes down as a value, so siblings do not affect each other. With it off,
            // children are still visited, as a group among them may ignore its parents and turn it
            // on.
            takesPointers = (takesPointers || group->IgnoresParentGroups()) && group->BlocksRaycasts();
        } else if (const auto* other = component->As<Canvas>()) {
            if (other != &canvas && other->IsDrawnApart()) return;
        }
    }
    for (auto* component : object.Components()) {
        const auto* graphic = component->IsActiveAndEnabled() ? component->As<Graphic>() : nullptr;
        if (!graphic || !graphic->RaycastTarget || !takesPointers) continue;
        const auto local = graphic->Rectangle().ScreenToLocal(point);
        // Added once per graphic that is hit, so an object with two of them can stand in the list
        // twice.
        if (local && graphic->IsHit(*local)) hits.push_back(&object);
    }
    for (auto* component : object.Components()) {
        const auto* filter = component->IsActiveAndEnabled() ? component->As<IRaycastFilter>() : nullptr;
        // Ends the branch after the object's own graphics have had their turn.
        if (filter && !filter->IsRaycastLocationValid(point)) return;
    }
    const auto children = object.Children();
    for (std::size_t i = 0; i < children.size(); ++i)
        if (children[i]->ActiveSelf() &&
            (!rectangle || Reach::MayTouch(*rectangle, i, {Vec3(point, 0), Vec3(point, 0)})))
            Collect(*children[i], canvas, point, takesPointers, hits);
}

// Whether all that lies around a canvas inside another one lets a point through to it.
bool IsOpenAt(const Canvas& canvas, Vec2 point) {
    // Starts at the parent, because filters on the canvas's own object are asked in Collect.
    for (const auto* above = canvas.Owner().Parent(); above; above = above->Parent())
        for (auto* component : above->Components()) {
            const auto* filter = component->IsActiveAndEnabled() ? component->As<IRaycastFilter>() : nullptr;
            if (filter && !filter->IsRaycastLocationValid(point)) return false;
        }
    return true;
}

}  // namespace

std::vector<SceneObject*> HitTest::All(Vec2 screenPoint) {
    std::vector<SceneObject*> hits;
    for (auto* canvas : Canvas::All()) {
        if (canvas->Outer() && !IsOpenAt(*canvas, screenPoint)) continue;
        const auto* above = canvas->Owner().Parent();
        // The walk begins below the groups around an inner canvas, so their word is fetched for
        // the start; a canvas at the root begins with true.
        Collect(canvas->Owner(), *canvas, screenPoint, !above || CanvasGroup::BlocksRaycasts(*above), hits);
    }
    // Children come after their parent in the list and are drawn over it, so the end of it is the
    // top.
    std::ranges::reverse(hits);
    return hits;
}

SceneObject* HitTest::Topmost(Vec2 screenPoint) {
    const auto hits = All(screenPoint);
    return hits.empty() ? nullptr : hits.front();
}
