// A notification with any number of handlers, called at once and in the order in which they were added.
#pragma once
#include <functional>
#include <memory>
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
    Subscription& operator=(Subscription&& other) noexcept;
    ~Subscription() { End(); }
    void End();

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

// What all events have alike. Headers are full of events: only those who add handlers, raise or wait pay for the types.
class EventBase : EndsWithOwner {
public:
    using Id = int;

    void Remove(Id id) { _state->Remove(id); }
    void RemoveAll();
    bool HasHandlers() const { return !_state->entries.empty(); }

protected:
    struct Entry {
        virtual ~Entry() = default;
        Id id = 0;
        Ref<Object> owner;
        bool hasOwner = false;
        bool isGone = false;
    };
    struct Wait {
        virtual ~Wait() = default;
        virtual void Cancel() = 0;
    };
    struct State {
        std::vector<std::shared_ptr<Entry>> entries;
        std::vector<std::shared_ptr<Wait>> waits;
        Id lastId = 0;

        void Remove(Id id);
    };

    EventBase();
    ~EventBase() { CancelWaits(); }
    Id Add(std::shared_ptr<Entry> entry, const Object* owner);
    Subscription SubscriptionOf(Id id) const;

    std::shared_ptr<State> _state;

private:
    void OwnerDestroyed() override { CancelWaits(); }
    void CancelWaits();
};

template<class... Arguments>
class Event final : public EventBase {
public:
    using Handler = std::function<void(Arguments...)>;
    using Value = typename EventValue<Arguments...>::Type;

    Event() = default;
    // A copy of an object starts without handlers.
    Event(const Event&) : Event() {}
    Event& operator=(const Event&) { return *this; }

    Id Add(Handler handler) { return Add(nullptr, std::move(handler)); }
    // The handler goes with its owner.
    Id Add(const Object* owner, Handler handler) {
        auto entry = std::make_shared<HandlerEntry>();
        entry->handler = std::move(handler);
        return EventBase::Add(std::move(entry), owner);
    }
    [[nodiscard]] Subscription Subscribe(Handler handler) { return SubscriptionOf(Add(std::move(handler))); }

    // Handlers that come during the call wait for the next; handlers that leave during it are left out.
    void Raise(Arguments... arguments) const {
        const auto state = _state;
        const auto entries = state->entries;
        for (const auto& entry : entries) {
            if (entry->isGone) continue;
            if (entry->hasOwner && !entry->owner)
                state->Remove(entry->id);
            else
                static_cast<const HandlerEntry&>(*entry).handler(arguments...);
        }
        for (const auto& wait : std::exchange(state->waits, {})) {
            const auto& completion = static_cast<const ValueWait&>(*wait).completion;
            if constexpr (std::is_void_v<Value>)
                completion->TrySet();
            else
                completion->TrySet(arguments...);
        }
    }
    void operator()(Arguments... arguments) const { Raise(std::forward<Arguments>(arguments)...); }

    // The next time it is raised from now on. Ends as cancelled when the event's owner is destroyed.
    Task<Value> Next(CancelToken token = {}) {
        const auto wait = std::make_shared<ValueWait>();
        const auto completion = wait->completion;
        if (token.stop_requested()) {
            completion->TryCancel();
            return completion->Get();
        }
        _state->waits.push_back(wait);
        return token.stop_possible() ? Attach(completion->Get(), std::move(token)) : completion->Get();
    }

private:
    struct HandlerEntry final : Entry {
        Handler handler;
    };
    struct ValueWait final : Wait {
        std::shared_ptr<Completion<Value>> completion = std::make_shared<Completion<Value>>();
        void Cancel() override { completion->TryCancel(); }
    };
};
