// Tasks of the main thread: started by the call, run inline to the first wait, resumed inline by whatever completes
// them.
//
// A lambda that waits is written [x](this auto) -> Task<>, so that its captures live in the coroutine.
// Parameters of coroutines are taken by value.
#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <optional>
#include <stop_token>
#include <string>
#include <tuple>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/Failure.h"
#include "engine/core/Object.h"

inline void ThrowIfCancelled(const CancelToken& token) {
    if (token.stop_requested()) throw Cancelled{};
}

// Gets every failure that no task waited for, cancellations left out. The engine logs them; tests may look.
extern std::function<void(std::exception_ptr)> OnUnobservedFailure;

template<class T = void>
class Task;

namespace task_detail {

void ReportUnobserved(const std::exception_ptr& failure);

// What a task shares with whoever completes it. The holder count keeps it in memory.
class State {
public:
    bool IsDone() const { return _done; }
    bool HasFailed() const { return _failure != nullptr; }
    const std::exception_ptr& Failure() const { return _failure; }

    void Hold() { ++_holders; }
    void Drop() {
        if (--_holders > 0) return;
        if (_failure && !_observed) ReportUnobserved(_failure);
        Free();
    }

    void Fail(std::exception_ptr failure) { _failure = std::move(failure); }
    void Finish() {
        _done = true;
        for (auto waiter : std::exchange(_waiters, {})) waiter.resume();
    }
    void Await(std::coroutine_handle<> waiter) { _waiters.push_back(waiter); }
    bool StopAwaiting(std::coroutine_handle<> waiter) { return std::erase(_waiters, waiter) > 0; }
    void Observe() {
        _observed = true;
        if (_failure) std::rethrow_exception(_failure);
    }
    void MarkObserved() { _observed = true; }

protected:
    virtual ~State() = default;
    virtual void Free() = 0;

private:
    int _holders = 0;
    bool _done = false;
    bool _observed = false;
    std::exception_ptr _failure;
    std::vector<std::coroutine_handle<>> _waiters;
};

template<class T>
struct Result {
    std::optional<T> value;
    T Take() {
        if constexpr (std::is_copy_constructible_v<T>)
            return *value;
        else
            return std::move(*value);
    }
};
template<>
struct Result<void> {
    void Take() {}
};

// Keeps the owner of a member coroutine in memory until the coroutine has unwound.
class Pin {
public:
    Pin() = default;
    explicit Pin(Object& owner) : _owner(&owner) { owner.Pin(); }
    Pin(const Pin&) = delete;
    ~Pin() {
        if (_owner) _owner->Unpin();
    }

private:
    Object* _owner = nullptr;
};

template<class Promise>
class PromiseBase : public State {
public:
    PromiseBase() { Hold(); }
    template<class Owner, class... Arguments>
        requires std::is_base_of_v<Object, std::remove_cvref_t<Owner>>
    explicit PromiseBase(Owner& owner, Arguments&...) : _pin(const_cast<std::remove_cvref_t<Owner>&>(owner)) {
        Hold();
    }

    std::suspend_never initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
        struct End {
            bool await_ready() noexcept { return false; }
            void await_suspend(std::coroutine_handle<Promise> coroutine) noexcept {
                coroutine.promise().Finish();
                coroutine.promise().Drop();
            }
            void await_resume() noexcept {}
        };
        return End{};
    }
    void unhandled_exception() { Fail(std::current_exception()); }

private:
    void Free() override { std::coroutine_handle<Promise>::from_promise(static_cast<Promise&>(*this)).destroy(); }
    Pin _pin;
};

template<class T>
struct Promise final : PromiseBase<Promise<T>>, Result<T> {
    using PromiseBase<Promise<T>>::PromiseBase;
    Task<T> get_return_object() { return {*this, *this}; }
    template<class U>
    void return_value(U&& result) {
        this->value.emplace(std::forward<U>(result));
    }
};
template<>
struct Promise<void> final : PromiseBase<Promise<void>>, Result<void> {
    using PromiseBase<Promise<void>>::PromiseBase;
    inline Task<void> get_return_object();
    void return_void() {}
};

template<class T>
struct Source final : State, Result<T> {
    void Free() override { delete this; }
};

}  // namespace task_detail

// Keeps an object in memory while it lives: for code that goes on after telling others, who may end the object.
using Pinned = task_detail::Pin;

// A result that may still be on its way. It can be awaited later, by several, or not at all.
template<class T>
class [[nodiscard]] Task {
public:
    using promise_type = task_detail::Promise<T>;
    using Value = T;

    Task(task_detail::State& state, task_detail::Result<T>& result) : _state(&state), _result(&result) {
        _state->Hold();
    }
    Task(const Task& other) : _state(other._state), _result(other._result) { _state->Hold(); }
    Task& operator=(Task other) {
        std::swap(_state, other._state);
        std::swap(_result, other._result);
        return *this;
    }
    ~Task() { _state->Drop(); }

    bool IsDone() const { return _state->IsDone(); }
    bool HasFailed() const { return _state->HasFailed(); }
    bool WasCancelled() const { return HasFailed() && IsCancellation(_state->Failure()); }
    const std::exception_ptr& Failure() const { return _state->Failure(); }

    // The result of a task that is done; throws its failure.
    T Result() const {
        _state->Observe();
        return _result->Take();
    }

    // Says at the call that nobody waits; a failure is still logged.
    void Forget() const {}

    auto operator co_await() const {
        struct Awaiter : EndAwaiter {
            T await_resume() {
                this->task._state->Observe();
                return this->task._result->Take();
            }
        };
        return Awaiter{{*this}};
    }

    // Waits for the end alone: the result and a failure stay in the task.
    auto Ended() const { return EndAwaiter{*this}; }

    // Waits for the end or for the token, whichever comes first. True where it was the end.
    auto EndedBefore(CancelToken token) const {
        struct Awaiter {
            Task task;
            CancelToken token;
            std::optional<std::stop_callback<std::function<void()>>> onCancel;
            bool await_ready() const { return task.IsDone() || token.stop_requested(); }
            void await_suspend(std::coroutine_handle<> waiter) {
                task._state->Await(waiter);
                onCancel.emplace(token, [this, waiter] {
                    if (task._state->StopAwaiting(waiter)) waiter.resume();
                });
            }
            bool await_resume() const { return task.IsDone(); }
        };
        return Awaiter{*this, std::move(token), {}};
    }

    // The failure is dealt with: it is not logged any more.
    void MarkObserved() const { _state->MarkObserved(); }

private:
    struct EndAwaiter {
        Task task;
        bool await_ready() const { return task.IsDone(); }
        void await_suspend(std::coroutine_handle<> waiter) { task._state->Await(waiter); }
        void await_resume() {}
    };
    task_detail::State* _state;
    task_detail::Result<T>* _result;
};

inline Task<void> task_detail::Promise<void>::get_return_object() { return {*this, *this}; }

// A task completed from outside. The first value, failure or cancellation wins; its waiters run before the call
// returns.
template<class T = void>
class Completion {
public:
    Completion() : _source(new task_detail::Source<T>) { _source->Hold(); }
    Completion(const Completion& other) : _source(other._source) { _source->Hold(); }
    Completion& operator=(Completion other) {
        std::swap(_source, other._source);
        return *this;
    }
    ~Completion() { _source->Drop(); }

    Task<T> Get() const { return {*_source, *_source}; }
    bool IsDone() const { return _source->IsDone(); }

    template<class... Arguments>
    bool TrySet(Arguments&&... result) const {
        if (_source->IsDone()) return false;
        if constexpr (!std::is_void_v<T>) _source->value.emplace(std::forward<Arguments>(result)...);
        const Completion alive = *this;
        alive._source->Finish();
        return true;
    }
    bool TryFail(std::exception_ptr failure) const {
        if (_source->IsDone()) return false;
        _source->Fail(std::move(failure));
        const Completion alive = *this;
        alive._source->Finish();
        return true;
    }
    bool TryCancel() const { return TryFail(std::make_exception_ptr(Cancelled{})); }

private:
    task_detail::Source<T>* _source;
};

template<class T>
Task<std::decay_t<T>> Finished(T&& value) {
    co_return std::forward<T>(value);
}
inline Task<> Finished() { co_return; }

// Releases that must be awaited.
class AsyncScopes {
public:
    void Add(std::move_only_function<Task<>()> release) { _releases.push_back(std::move(release)); }
    // An object that takes its leave, such as a screen with an outro. One that is gone by then needs none.
    template<class T>
        requires std::is_polymorphic_v<T> && requires(T& object) { object.DisposeAsync(); }
    T& Add(T& object) {
        Add([object = Ref<T>(&object)] { return object ? object->DisposeAsync() : Finished(); });
        return object;
    }

    // Newest first; all of them run, then the first failure goes on.
    Task<> ReleaseAll();

private:
    std::vector<std::move_only_function<Task<>()>> _releases;
};

// Runs the body, then awaits the releases on every path out of it: result, failure and cancellation alike.
template<class Body>
auto WithScopes(Body body) -> std::invoke_result_t<Body&, AsyncScopes&> {
    AsyncScopes scopes;
    const auto task = body(scopes);
    co_await task.Ended();
    const auto released = scopes.ReleaseAll();
    co_await released.Ended();
    if (!task.HasFailed()) co_await released;
    released.MarkObserved();
    co_return co_await task;
}

// The index of the first task to end; the others run on. On a tie the first wins.
template<class... T>
Task<std::size_t> WhenAny(Task<T>... tasks) {
    const Completion<std::size_t> first;
    const auto watch = [](auto task, std::size_t index, Completion<std::size_t> first) -> Task<> {
        co_await task.Ended();
        first.TrySet(index);
    };
    std::size_t index = 0;
    (watch(tasks, index++, first).Forget(), ...);
    co_return co_await first.Get();
}

// Waits for every task, then hands on the first failure.
inline Task<> WhenAll(std::vector<Task<>> tasks) {
    for (const auto& task : tasks) co_await task.Ended();
    for (const auto& task : tasks) co_await task;
}
template<class T>
Task<std::vector<T>> WhenAll(std::vector<Task<T>> tasks) {
    for (const auto& task : tasks) co_await task.Ended();
    std::vector<T> results;
    for (const auto& task : tasks) results.push_back(co_await task);
    co_return results;
}

// Ends the wait, not the work, when the token is cancelled.
template<class T>
Task<T> Attach(Task<T> task, CancelToken token) {
    if (!co_await task.EndedBefore(std::move(token))) throw Cancelled{};
    co_return co_await task;
}

// Runs a function on a worker thread; the task ends on the main thread, at the next frame's posted actions.
namespace task_detail {
void RunOnWorker(std::function<void()> work, std::function<void()> onMainThread);
}
template<class Work>
auto OnWorker(Work work) -> Task<std::invoke_result_t<Work&>> {
    using T = std::invoke_result_t<Work&>;
    struct Outcome {
        Work work;
        task_detail::Result<T> result;
        std::exception_ptr failure;
    };
    const auto outcome = std::make_shared<Outcome>(Outcome{std::move(work), {}, {}});
    const Completion<> done;
    task_detail::RunOnWorker(
        [outcome] {
            try {
                if constexpr (std::is_void_v<T>)
                    outcome->work();
                else
                    outcome->result.value.emplace(outcome->work());
            } catch (...) {
                outcome->failure = std::current_exception();
            }
        },
        [done] { done.TrySet(); });
    co_await done.Get();
    if (outcome->failure) std::rethrow_exception(outcome->failure);
    if constexpr (!std::is_void_v<T>) co_return std::move(*outcome->result.value);
}
