/*
 * Turns touches, scrolling and key presses into calls on the handlers of interface objects. Update
 * takes each touch through Press, Move and Release, with a PointerEvent that lives in the shared
 * State from press to release and remembers who was pressed, may be clicked and may be dragged.
 * RaycastAll finds what lies under a point, WhoHandles climbs from there to the nearest object
 * with a fitting handler, and Tell calls it. A key press goes through the same Press and Release,
 * on a given object instead of a found one.
 */
#include "engine/ui/EventSystem.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Focus.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Selectable.h"

namespace {

struct State {
    int dragThreshold = 10;
    std::vector<Owned<PointerEvent>> pointers;
};
State& Now() {
    // Not deleted at exit, so code that runs while other statics are torn down can still use it.
    static auto& state = *new State;
    return state;
}

// The nearest object, itself or above, that has a handler which is on.
template<class Handler>
SceneObject* WhoHandles(SceneObject* object) {
    for (; object; object = object->Parent())
        for (auto* component : object->Components())
            if (component->IsActiveAndEnabled() && component->As<Handler>()) return object;
    return nullptr;
}

template<class Handler, class Call>
void Tell(SceneObject* object, Call call) {
    if (!object) return;
    // A handler may add or remove components, so this goes over a copy and asks again whether each
    // one is alive and on.
    for (auto* component : std::vector(object->Components().begin(), object->Components().end())) {
        if (!component->IsAlive() || !component->IsActiveAndEnabled()) continue;
        auto* handler = component->As<Handler>();
        if (!handler) continue;
        try {
            call(*handler);
        } catch (...) {
            // An exception stops here: the other handlers are still told, and the caller goes on
            // to bring the pointer's state up to date.
            Log::Exception(std::current_exception(), component);
        }
    }
}

// All that a point hits, the lowest first.
void Collect(SceneObject& object, const Canvas& canvas, Vec2 point, bool takesPointers,
             std::vector<SceneObject*>& hits) {
    const auto* rectangle = static_cast<const RectTransform*>(object.GetPlacement());
    if (rectangle) {
        const Bounds reach = rectangle->Reach(false);
        // Leaves out the whole branch, so the reach has to cover what lies below as well, not just
        // this rectangle.
        if (point.x < reach.min.x || point.y < reach.min.y || point.x > reach.max.x || point.y > reach.max.y) return;
    }
    for (auto* component : object.Components()) {
        if (!component->IsActiveAndEnabled()) continue;
        if (const auto* group = component->As<CanvasGroup>()) {
            // A group that ignores its parents starts afresh: below one that lets pointers
            // through, it can catch them again. So the walk must go on even while takesPointers is
            // false.
            takesPointers = (takesPointers || group->IgnoresParentGroups()) && group->BlocksRaycasts();
        } else if (const auto* other = component->As<Canvas>()) {
            // RaycastAll starts from such a canvas by itself; going in here as well would list its
            // objects twice.
            if (other != &canvas && other->IsDrawnApart()) return;
        }
    }
    for (auto* component : object.Components()) {
        const auto* graphic = component->IsActiveAndEnabled() ? component->As<Graphic>() : nullptr;
        if (!graphic || !graphic->RaycastTarget || !takesPointers) continue;
        const auto local = graphic->Rectangle().ScreenToLocal(point);
        if (local && graphic->IsHit(*local)) hits.push_back(&object);
    }
    // Comes after the object's own graphics: a filter that says no hides what is below it, while
    // the object itself stays hit.
    for (auto* component : object.Components()) {
        const auto* filter = component->IsActiveAndEnabled() ? component->As<IRaycastFilter>() : nullptr;
        if (filter && !filter->IsRaycastLocationValid(point)) return;
    }
    const auto children = object.Children();
    for (std::size_t i = 0; i < children.size(); ++i)
        if (children[i]->ActiveSelf() && (!rectangle || rectangle->MayReach(i, {Vec3(point, 0), Vec3(point, 0)})))
            Collect(*children[i], canvas, point, takesPointers, hits);
}

// Whether all that lies around a canvas inside another one lets a point through to it.
bool IsOpenAt(const Canvas& canvas, Vec2 point) {
    // Collect starts at the canvas itself and does not see the filters above it, so they are asked
    // here.
    for (const auto* above = canvas.Owner().Parent(); above; above = above->Parent())
        for (auto* component : above->Components()) {
            const auto* filter = component->IsActiveAndEnabled() ? component->As<IRaycastFilter>() : nullptr;
            if (filter && !filter->IsRaycastLocationValid(point)) return false;
        }
    return true;
}

}  // namespace

int EventSystem::PixelDragThreshold() { return Now().dragThreshold; }
void EventSystem::SetPixelDragThreshold(int pixels) { Now().dragThreshold = std::max(0, pixels); }

std::vector<SceneObject*> EventSystem::RaycastAll(Vec2 screenPoint) {
    std::vector<SceneObject*> hits;
    for (auto* canvas : Canvas::All()) {
        if (canvas->Outer() && !IsOpenAt(*canvas, screenPoint)) continue;
        const auto* above = canvas->Owner().Parent();
        Collect(canvas->Owner(), *canvas, screenPoint, !above || CanvasGroup::BlocksRaycasts(*above), hits);
    }
    // Collect adds parents before children and earlier siblings before later ones, so the last one
    // added lies on top. Between canvases this holds if Canvas::All gives the lowest first.
    std::ranges::reverse(hits);
    return hits;
}

SceneObject* EventSystem::Raycast(Vec2 screenPoint) {
    const auto hits = RaycastAll(screenPoint);
    return hits.empty() ? nullptr : hits.front();
}

std::vector<PointerEvent*> EventSystem::Pointers() {
    std::vector<PointerEvent*> pointers;
    for (const auto& pointer : Now().pointers) pointers.push_back(pointer.get());
    return pointers;
}

// ------------------------------------------------------------------------------------------------------------ pointers

void EventSystem::Press(PointerEvent& pointer) {
    auto* hit = pointer.hit.Get();
    // A key press leaves the focus where it is.
    if (!pointer.IsKey()) Focus::FollowPointer(hit ? hit->GetInParents<Selectable>() : nullptr);

    pointer._clicked = WhoHandles<IPointerClickHandler>(hit);
    auto* pressed = WhoHandles<IPointerDownHandler>(hit);
    // An object that just takes clicks counts as pressed too. Otherwise a drag of the list around
    // it would find nobody pressed in Move, and the click would still come at the end.
    pointer._pressed = pressed ? pressed : pointer._clicked.Get();
    Tell<IPointerDownHandler>(pressed, [&](auto& handler) { handler.OnPointerDown(pointer); });
    pointer._dragged = WhoHandles<IDragHandler>(hit);
    Tell<IPotentialDragHandler>(pointer._dragged.Get(),
                                [&](auto& handler) { handler.OnInitializePotentialDrag(pointer); });
}

void EventSystem::Move(PointerEvent& pointer, Vec2 position) {
    pointer.delta = position - pointer.position;
    pointer.position = position;
    // A pointer that stands still keeps its last hit and sends no OnDrag.
    if (pointer.delta == Vec2{0}) return;
    pointer.hit = Raycast(position);
    if (!pointer._dragged) return;
    if (!pointer.dragging) {
        // Measured from where the press began, so slow steps add up. With a threshold of 10, a
        // press at (100, 100) becomes a drag at (106, 108), which is exactly 10 away. OnBeginDrag
        // and the first OnDrag then come in the same call.
        const bool isFar = glm::distance(position, pointer.pressPosition) >= float(PixelDragThreshold());
        if (pointer.useDragThreshold && !isFar) return;
        pointer.dragging = true;
        Tell<IBeginDragHandler>(pointer._dragged.Get(), [&](auto& handler) { handler.OnBeginDrag(pointer); });
        // Who was pressed below it has lost the press.
        if (pointer._pressed && pointer._pressed != pointer._dragged) {
            Tell<IPointerUpHandler>(pointer._pressed.Get(), [&](auto& handler) { handler.OnPointerUp(pointer); });
            // Keeps Release from sending a second OnPointerUp, or a click. An object that is both
            // pressed and dragged keeps its press and can still be clicked after the drag.
            pointer._pressed = nullptr;
            pointer._clicked = nullptr;
        }
    }
    Tell<IDragHandler>(pointer._dragged.Get(), [&](auto& handler) { handler.OnDrag(pointer); });
}

void EventSystem::Release(PointerEvent& pointer, bool isCancelled) {
    // The order is up, click, end of drag. A click needs the pointer to be over the same click
    // handler as at the press; which child of it is hit does not matter.
    Tell<IPointerUpHandler>(pointer._pressed.Get(), [&](auto& handler) { handler.OnPointerUp(pointer); });
    if (!isCancelled && pointer._clicked &&
        WhoHandles<IPointerClickHandler>(pointer.hit.Get()) == pointer._clicked.Get())
        Tell<IPointerClickHandler>(pointer._clicked.Get(), [&](auto& handler) { handler.OnPointerClick(pointer); });
    if (pointer.dragging)
        Tell<IEndDragHandler>(pointer._dragged.Get(), [&](auto& handler) { handler.OnEndDrag(pointer); });
    pointer.dragging = false;
}

void EventSystem::Update() {
    auto& state = Now();
    // A copy, as handlers run within the loop.
    for (const auto& touch : std::vector(Devices::Touches())) {
        auto found = std::ranges::find(state.pointers, touch.id, [](const auto& pointer) { return pointer->id; });
        if (touch.phase == TouchPhase::Began) {
            if (found != state.pointers.end()) continue;
            auto& pointer = *state.pointers.emplace_back(MakeOwned<PointerEvent>());
            pointer.id = touch.id;
            pointer.position = pointer.pressPosition = touch.startPosition;
            pointer.hit = Raycast(touch.startPosition);
            Press(pointer);
            // The press happened at the start position. Movement within the same frame follows as
            // a step of its own, so that it counts towards a drag.
            if (touch.position != touch.startPosition) Move(pointer, touch.position);
            continue;
        }
        // After Reset, a finger that is still down is unknown here and is ignored until a touch
        // begins anew.
        if (found == state.pointers.end()) continue;
        const Ref<PointerEvent> pointer = found->get();
        Move(*pointer, touch.position);
        // Relies on the order of the phases: Ended and Cancelled must not stand before the ones in
        // which the finger is still down.
        if (touch.phase < TouchPhase::Ended) continue;
        Release(*pointer, touch.phase == TouchPhase::Cancelled);
        // Searched for again, since handlers may have changed the list, as PressByKey does, and
        // `found` may no longer hold.
        std::erase_if(state.pointers, [&](const auto& known) { return known.get() == pointer.Get(); });
    }
    if (const Vec2 steps = Devices::Scroll(); steps != Vec2{0}) {
        // Lives for this one call and is not put among the pointers, so Pointers() does not show
        // it.
        const auto pointer = MakeOwned<PointerEvent>();
        pointer->id = -1;
        pointer->position = pointer->pressPosition = Devices::PointerPosition();
        pointer->scroll = steps;
        pointer->hit = Raycast(pointer->position);
        Tell<IScrollHandler>(WhoHandles<IScrollHandler>(pointer->hit.Get()),
                             [&](auto& handler) { handler.OnScroll(*pointer); });
    }
    Focus::Update();
}

void EventSystem::Reset() {
    // Puts the drag threshold back to 10 as well. Handlers are not told that their press is gone.
    Now() = {};
    Focus::Reset();
}

// ---------------------------------------------------------------------------------------------------------------- keys

void EventSystem::PressByKey(SceneObject& object, Vec2 screenPoint) {
    // There is one key press at a time: a former one is cancelled, so its object gets OnPointerUp
    // but no click.
    ReleaseKey(true);
    auto& pointer = *Now().pointers.emplace_back(MakeOwned<PointerEvent>());
    pointer.id = PointerEvent::Key;
    pointer.position = pointer.pressPosition = screenPoint;
    pointer.hit = &object;
    Press(pointer);
}

void EventSystem::ReleaseKey(bool isCancelled) {
    auto& pointers = Now().pointers;
    const auto found = std::ranges::find(pointers, PointerEvent::Key, [](const auto& pointer) { return pointer->id; });
    if (found == pointers.end()) return;
    // Taken out of the list before handlers run, so one that presses or releases a key from there
    // does not meet this press again.
    const auto pointer = std::move(*found);
    pointers.erase(found);
    Release(*pointer, isCancelled);
}
