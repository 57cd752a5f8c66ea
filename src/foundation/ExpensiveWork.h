// Heavy work in slices: a few milliseconds a frame for all of it together.
//
//   const auto work = ExpensiveWorkCoordinator::StartWork();
//   for (auto& part : parts) {
//       part.Build();
//       co_await work.YieldIfNecessary(ct);      goes on in the next frame when this one's time is used up
//   }
//
// What counts is the time during which at least one handle works. One that waits in Yield does not work; one that
// waits for anything else does.
#pragma once
#include <chrono>
#include <memory>

#include "engine/core/Task.h"
#include "foundation/DateTime.h"
#include "foundation/Scopes.h"

class ExpensiveWorkHandle {
public:
    ExpensiveWorkHandle(ExpensiveWorkHandle&&) = default;
    ExpensiveWorkHandle& operator=(ExpensiveWorkHandle&& other);
    ~ExpensiveWorkHandle() { Dispose(); }

    Task<> YieldIfNecessary(CancelToken ct = {}) const;
    Task<> Yield(CancelToken ct = {}) const;  // always waits for the next frame
    bool IsWorkTimeExceeded() const;
    bool Working() const;
    void Dispose();

private:
    friend class ExpensiveWorkCoordinator;
    struct Worker;
    explicit ExpensiveWorkHandle(std::shared_ptr<Worker> worker) : _worker(std::move(worker)) {}
    static Task<> WaitForNextFrame(std::shared_ptr<Worker> worker, CancelToken ct);
    std::shared_ptr<Worker> _worker;
};

class ExpensiveWorkCoordinator {
public:
    static constexpr float LimitMs = 2;

    static ExpensiveWorkHandle StartWork();
    static bool IsWorkTimeExceeded();
    // More time, or less, while the scope is held. Several multiply.
    static Scope MultiplierScope(float multiplier);
    static void Reset();  // once a frame, before the update

    // Tests own the clock.
    static inline std::chrono::steady_clock::time_point (*Clock)() = &std::chrono::steady_clock::now;

private:
    friend class ExpensiveWorkHandle;
    static void UpdateTracking();
};

// A time limit of its own. One that was never started never ends.
class ExecutionTimeLimiter {
public:
    static ExecutionTimeLimiter StartNew(TimeSpan limit) {
        ExecutionTimeLimiter limiter;
        limiter._end = ExpensiveWorkCoordinator::Clock() + limit;
        return limiter;
    }
    bool HasTimeLeft() const { return !_end || ExpensiveWorkCoordinator::Clock() <= *_end; }

private:
    std::optional<std::chrono::steady_clock::time_point> _end;
};
