// A notification with any number of handlers, called at once and in the order in which they were added.
#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <stop_token>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Task.h"

// Removes its handler when it goes. Empty ones do nothing.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::function<void()> remove) : _remove(std::move(remove)) {}
    Subscription(Subscription&& other) noexcept : _remove(std::exchange(other._remove, nullptr)) {}
    Subscription& operator=(Subscription&& other) noexcept {
        if (this != &other) {
            End();
            _remove = std::exchange(other._remove, nullptr);
        }
        return *this;
    }
    ~Subscription() { End(); }
    void End() {
        if (const auto remove = std::exchange(_remove, nullptr)) remove();
    }

private:
    std::function<void()> _remove;
};

// What a wait for an event yields: nothing, its argument, or all of them.
template<class... Arguments>
struct EventValue {
    using Type = std::tuple<std::decay_t<Arguments>...>;
};
template<class Argument>
struct EventValue<Argument> {
    using Type = std::decay_t<Argument>;
};
template<>
struct EventValue<> {
    using Type = void;
};

template<class... Arguments>
class Event final : EndsWithOwner {
public:
    using Handler = std::function<void(Arguments...)>;
    using Id = int;
    using Value = typename EventValue<Arguments...>::Type;

    Event() = default;
    // A copy of an object starts without handlers.
    Event(const Event&) : Event() {}
    Event& operator=(const Event&) { return *this; }
    ~Event() { CancelWaits(); }

    Id Add(Handler handler) {
        _state->entries.push_back(
            std::make_shared<Entry>(Entry{++_state->lastId, std::move(handler), {}, false, false}));
        return _state->lastId;
    }
    // The handler goes with its owner.
    Id Add(const Object* owner, Handler handler) {
        const Id id = Add(std::move(handler));
        _state->entries.back()->owner = const_cast<Object*>(owner);
        _state->entries.back()->hasOwner = true;
        return id;
    }
    void Remove(Id id) { _state->Remove(id); }
    void RemoveAll() {
        for (const auto& entry : std::exchange(_state->entries, {})) entry->isGone = true;
    }
    [[nodiscard]] Subscription Subscribe(Handler handler) {
        return Subscription([state = std::weak_ptr(_state), id = Add(std::move(handler))] {
            if (const auto alive = state.lock()) alive->Remove(id);
        });
    }
    bool HasHandlers() const { return !_state->entries.empty(); }

    // Handlers that come during the call wait for the next; handlers that leave during it are left out.
    void Raise(Arguments... arguments) const {
        const auto state = _state;
        const auto entries = state->entries;
        for (const auto& entry : entries) {
            if (entry->isGone) continue;
            if (entry->hasOwner && !entry->owner)
                state->Remove(entry->id);
            else
                entry->handler(arguments...);
        }
        for (const auto& wait : std::exchange(state->waits, {})) {
            if constexpr (std::is_void_v<Value>)
                wait->TrySet();
            else
                wait->TrySet(arguments...);
        }
    }
    void operator()(Arguments... arguments) const { Raise(std::forward<Arguments>(arguments)...); }

    // The next time it is raised from now on. Ends as cancelled when the event's owner is destroyed.
    Task<Value> Next(CancelToken token = {}) {
        const auto wait = std::make_shared<Completion<Value>>();
        if (token.stop_requested()) {
            wait->TryCancel();
            return wait->Get();
        }
        _state->waits.push_back(wait);
        return token.stop_possible() ? Attach(wait->Get(), std::move(token)) : wait->Get();
    }

private:
    struct Entry {
        Id id;
        Handler handler;
        Ref<Object> owner;
        bool hasOwner;
        bool isGone;
    };
    struct State {
        std::vector<std::shared_ptr<Entry>> entries;
        std::vector<std::shared_ptr<Completion<Value>>> waits;
        Id lastId = 0;

        void Remove(Id id) {
            const auto found = std::ranges::find(entries, id, &Entry::id);
            if (found == entries.end()) return;
            (*found)->isGone = true;
            entries.erase(found);
        }
    };

    void OwnerDestroyed() override { CancelWaits(); }
    void CancelWaits() {
        const auto state = _state;
        for (const auto& wait : std::exchange(state->waits, {})) wait->TryCancel();
    }

    std::shared_ptr<State> _state = std::make_shared<State>();
};
