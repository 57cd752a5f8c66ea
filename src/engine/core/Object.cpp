/*
 * Gives each object a slot whose generation tells references whether their target still lives. A
 * slot is reused once its object has ended, with the number raised. Events also find here the
 * object they are constructed in, so that it can end their waits.
 */
#include "engine/core/Object.h"

#include <deque>
#include <mutex>

namespace {
// Slots are never given back to the system: a reference may read its slot long after its target is gone.
std::mutex SlotsMutex;
}  // namespace

EndsWithOwner::EndsWithOwner() {
    const char* place = reinterpret_cast<const char*>(this);
    // From the innermost construction outwards, by address; an event outside them all, such as a
    // local one, has no owner.
    for (auto* construction = Object::_construction; construction; construction = construction->outer) {
        if (place >= construction->begin && place < construction->end) {
            construction->found.push_back(this);
            return;
        }
    }
}

static std::vector<void*>& FreeSlots() {
    static auto& slots = *new std::vector<void*>;
    return slots;
}

Object::Slot* Object::TakeSlot() {
    // A deque, because growing at the end leaves the addresses of earlier slots valid.
    static auto& all = *new std::deque<Slot>;
    const std::scoped_lock lock(SlotsMutex);
    auto& free = FreeSlots();
    if (free.empty()) return &all.emplace_back(Slot{1});
    auto* slot = static_cast<Slot*>(free.back());
    free.pop_back();
    return slot;
}

Object::Object() : _slot(TakeSlot()) {}

Object::~Object() {
    if (_alive) LeaveSlot();
}

void Object::LeaveSlot() {
    const std::scoped_lock lock(SlotsMutex);
    // From 1 to 2, say: a reference that saved 1 reads as absent, even after the slot is reused.
    ++_slot->generation;
    FreeSlots().push_back(_slot);
}

CancelToken Object::DestroyToken() {
    if (!_destroySource) {
        _destroySource = std::make_unique<CancelSource>();
        if (!_alive) _destroySource->request_stop();
    }
    return _destroySource->get_token();
}

void Object::Retire() {
    if (!_alive) return;
    _alive = false;
    // Waiters resumed below may drop the last pin; this flag leaves the freeing to the end of the
    // method.
    _retiring = true;
    LeaveSlot();
    for (auto* event : std::exchange(_endsWithThis, {})) event->OwnerDestroyed();
    if (_destroySource) _destroySource->request_stop();
    _retiring = false;
    if (_pins == 0) Free();
}
