/*
 * Turns touches into pointer events that live from press to release. Update matches each touch to
 * its pointer by id, begins, moves or releases it, then handles the wheel, and lets the focus take
 * its keys last. The pressed pointers and the drag threshold lie in one shared state.
 */
#include "engine/controls/EventSystem.h"

#include <algorithm>
#include <cmath>

#include "engine/controls/Focus.h"
#include "engine/controls/PressShield.h"
#include "engine/controls/Selectable.h"
#include "engine/input/Devices.h"
#include "engine/ui/HitTest.h"

namespace {

struct State {
    int dragThreshold = 10;
    std::vector<Owned<PointerEvent>> pointers;
};
State& Now() {
    // Never destroyed, so it can still be used while other statics are torn down at exit.
    static auto& state = *new State;
    return state;
}

void Move(PointerEvent& pointer, Vec2 position) {
    pointer.delta = position - pointer.position;
    pointer.position = position;
    // A finger at rest needs no new hit test, but its delta has been set to 0 above.
    if (pointer.delta == Vec2{0}) return;
    pointer.hit = HitTest::Topmost(position);
    pointer.Drag(float(Now().dragThreshold));
}

SceneObject* WhoIsPressed(Vec2 place) {
    auto* hit = HitTest::Topmost(place);
    // A shielded object swallows the press: nothing is hit, not even what lies beneath.
    return hit && PressShield::TimeLeft(*hit) > 0 ? nullptr : hit;
}

void Begin(const Touch& touch) {
    auto& pointer = *Now().pointers.emplace_back(MakeOwned<PointerEvent>());
    pointer.id = touch.id;
    pointer.position = pointer.pressPosition = touch.startPosition;
    pointer.hit = WhoIsPressed(touch.startPosition);
    Focus::FollowPointer(pointer.hit ? pointer.hit->GetInParents<Selectable>() : nullptr);
    pointer.Press();
    // A touch may have moved within its first frame. It is pressed where it started and then
    // moved, so that the way counts towards a drag.
    if (touch.position != touch.startPosition) Move(pointer, touch.position);
}

void Scroll(Vec2 steps) {
    const auto pointer = MakeOwned<PointerEvent>();
    // A turn of the wheel is over at once, so its pointer is not added to the pressed ones.
    pointer->id = -1;
    pointer->position = pointer->pressPosition = Devices::PointerPosition();
    pointer->scroll = steps;
    pointer->hit = WhoIsPressed(pointer->position);
    pointer->Scroll();
}

}  // namespace

int EventSystem::PixelDragThreshold() { return Now().dragThreshold; }
void EventSystem::SetPixelDragThreshold(int pixels) { Now().dragThreshold = std::max(0, pixels); }

std::vector<PointerEvent*> EventSystem::Pointers() {
    std::vector<PointerEvent*> pointers;
    for (const auto& pointer : Now().pointers) pointers.push_back(pointer.get());
    if (auto* key = Focus::HeldKey()) pointers.push_back(key);
    return pointers;
}

void EventSystem::Close(SceneObject& view) {
    // A shield without end also keeps the focus away, which tests for an infinite time left.
    view.AddComponent<PressShield>().Seconds = INFINITY;
    for (auto* pointer : Pointers()) pointer->LetGoOf(view);
}

void EventSystem::Update() {
    auto& pointers = Now().pointers;
    // Works on a copy, so that handlers run by a pointer cannot disturb the loop.
    for (const auto& touch : std::vector(Devices::Touches())) {
        const auto found = std::ranges::find(pointers, touch.id, [](const auto& pointer) { return pointer->id; });
        if (touch.phase == TouchPhase::Began) {
            if (found == pointers.end()) Begin(touch);
            continue;
        }
        // A touch whose beginning was not taken, for example one still down after Reset, is
        // ignored until it begins anew.
        if (found == pointers.end()) continue;
        const Ref<PointerEvent> pointer = found->get();
        Move(*pointer, touch.position);
        // Relies on the order of the phases: Ended and Cancelled must come after those of a touch
        // still down.
        if (touch.phase < TouchPhase::Ended) continue;
        pointer->Release(touch.phase == TouchPhase::Cancelled);
        // Looked up again by identity, as a handler may have changed the list during Move or
        // Release and made the iterator stale.
        std::erase_if(pointers, [&](const auto& known) { return known.get() == pointer.Get(); });
    }
    if (const Vec2 steps = Devices::Scroll(); steps != Vec2{0}) Scroll(steps);
    Focus::Update();
}

void EventSystem::Reset() {
    // Drops the pointers without calling Release on them.
    Now() = {};
    Focus::Reset();
}
