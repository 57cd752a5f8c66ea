/*
 * Keeps handlers and waits in a shared state that subscriptions hold only weakly, so either may go
 * first. Entries that leave are marked as well as erased, because a raise walks its own copy of
 * the list.
 */
#include "engine/core/Event.h"

#include <algorithm>

Subscription& Subscription::operator=(Subscription&& other) noexcept {
    if (this != &other) {
        End();
        _remove = std::exchange(other._remove, nullptr);
    }
    return *this;
}

void Subscription::End() {
    if (const auto remove = std::exchange(_remove, nullptr)) remove();
}

EventBase::EventBase() : _state(std::make_shared<State>()) {}

EventBase::Id EventBase::Add(std::shared_ptr<Entry> entry, const Object* owner) {
    entry->id = ++_state->lastId;
    entry->owner = const_cast<Object*>(owner);
    // Tells a handler whose owner has died from one that never had any: both references read as
    // absent.
    entry->hasOwner = owner != nullptr;
    _state->entries.push_back(std::move(entry));
    return _state->lastId;
}

Subscription EventBase::SubscriptionOf(Id id) const {
    return Subscription([state = std::weak_ptr(_state), id] {
        if (const auto alive = state.lock()) alive->Remove(id);
    });
}

void EventBase::RemoveAll() {
    for (const auto& entry : std::exchange(_state->entries, {})) entry->isGone = true;
}

void EventBase::State::Remove(Id id) {
    const auto found = std::ranges::find(entries, id, &Entry::id);
    if (found == entries.end()) return;
    (*found)->isGone = true;
    entries.erase(found);
}

void EventBase::CancelWaits() {
    const auto state = _state;
    // The list is emptied first, since cancelling resumes waiters inline and they may wait anew.
    for (const auto& wait : std::exchange(state->waits, {})) wait->Cancel();
}
