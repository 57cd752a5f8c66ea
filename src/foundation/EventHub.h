// Messages of one family, for whoever asks for their type or a base of it.
//
//   EventHub<GameMessage> hub;
//   hub.Subscribe(this, [](const CarBought& bought) { ... });      until this object is destroyed
//   hub.Publish(CarBought{car});
//   const auto bought = co_await hub.OnInvokeAsync<CarBought>(this, ct);
//
// The hub can be used from several threads; handlers run on the one that publishes. Engine objects as subscribers are
// for messages of the main thread.
#pragma once
#include <memory>
#include <mutex>
#include <variant>
#include <vector>

#include "foundation/Scopes.h"

// Held weakly: its handlers go with it.
class Subscriber {
public:
    Subscriber(const Object* object) : _target(Ref(const_cast<Object*>(object))), _identity(object) {}
    template<class T>
    Subscriber(const std::shared_ptr<T>& object) : _target(std::weak_ptr<void>(object)), _identity(object.get()) {}

    bool IsAlive() const {
        const auto* object = std::get_if<Ref<Object>>(&_target);
        return object ? bool(*object) : !std::get<std::weak_ptr<void>>(_target).expired();
    }
    friend bool operator==(const Subscriber& a, const Subscriber& b) { return a._identity == b._identity; }

private:
    std::variant<Ref<Object>, std::weak_ptr<void>> _target;
    const void* _identity;
};

template<class Message>
class EventHub {
public:
    using Id = int;

    // The handler takes a message by reference. One that returns a task runs on by itself.
    template<class Handler>
    Id Subscribe(Subscriber subscriber, Handler handler) {
        return Add<typename MessageOf<decltype(&Handler::operator())>::Type>(std::move(subscriber), std::move(handler));
    }
    void Unsubscribe(Id id) {
        Remove([&](const Entry& entry) { return entry.id == id; });
    }
    void UnsubscribeAll(const Subscriber& subscriber) {
        Remove([&](const Entry& entry) { return entry.subscriber == subscriber; });
    }
    Scope UnsubscribeAllOnDispose(Subscriber subscriber) {
        return Scope([this, subscriber = std::move(subscriber)] { UnsubscribeAll(subscriber); });
    }

    // Handlers that come or go while it runs change nothing in it. A failing one ends it.
    void Publish(const Message& message) {
        Remove([](const Entry&) { return false; });
        std::vector<std::shared_ptr<Entry>> handlers;
        {
            const std::scoped_lock lock(_locker);
            handlers = _handlers;
        }
        for (const auto& entry : handlers) entry->handle(message);
    }

    // The next message of the type.
    template<class T>
    Task<T> OnInvokeAsync(Subscriber subscriber, CancelToken ct = {}) {
        const Completion<T> next;
        const Id id = Add<T>(std::move(subscriber), [next](const T& message) { next.TrySet(message); });
        const auto wait = Attach(next.Get(), std::move(ct));
        co_await wait.Ended();
        Unsubscribe(id);
        co_return co_await wait;
    }

private:
    struct Entry {
        Id id;
        Subscriber subscriber;
        std::function<void(const Message&)> handle;
    };
    template<class>
    struct MessageOf;
    template<class Handler, class Result, class T>
    struct MessageOf<Result (Handler::*)(const T&) const> {
        using Type = T;
    };

    template<class T, class Handler>
    Id Add(Subscriber subscriber, Handler handler) {
        const std::scoped_lock lock(_locker);
        const auto handle = [handler = std::move(handler)](const Message& message) {
            const auto* wanted = dynamic_cast<const T*>(&message);
            if (!wanted) return;
            if constexpr (std::is_void_v<std::invoke_result_t<const Handler&, const T&>>)
                handler(*wanted);
            else
                handler(*wanted).Forget();
        };
        _handlers.push_back(std::make_shared<Entry>(Entry{++_lastId, std::move(subscriber), handle}));
        return _lastId;
    }
    // Those of subscribers that are gone leave as well.
    void Remove(auto isMeant) {
        const std::scoped_lock lock(_locker);
        std::erase_if(_handlers, [&](const auto& entry) { return !entry->subscriber.IsAlive() || isMeant(*entry); });
    }

    std::mutex _locker;
    std::vector<std::shared_ptr<Entry>> _handlers;
    Id _lastId = 0;
};
