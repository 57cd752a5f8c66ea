/*
 * Measures how long heavy work has kept the current frame busy and tells the work when to stop for
 * it. A handle adds itself to workingCount when it starts, leaves the count while it waits in
 * Yield and leaves it for good when disposed. While the count is above zero one block of time is
 * open, so overlapping handles are not added up twice. The time of closed blocks and of the open
 * one is held against a limit, and Reset starts the sum anew.
 */
#include "foundation/ExpensiveWork.h"

#include <algorithm>
#include <list>

#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "engine/frame/FrameLoop.h"

// Shared by the handle and its waits in Yield, so that a wait can still end properly after the
// handle is gone.
struct ExpensiveWorkHandle::Worker {
    bool isActive = true;
    int activeYields = 0;
};

namespace {
using Moment = std::chrono::steady_clock::time_point;
int workingCount = 0;  // active handles that don't wait in Yield
std::optional<Moment> blockStarted;
std::chrono::nanoseconds endedBlocks{0};  // exact: many short blocks add up
std::list<float> multipliers;
}  // namespace

// Has to follow each change of workingCount: the first worker opens a block, the last one to leave
// closes it.
void ExpensiveWorkCoordinator::UpdateTracking() {
    if (workingCount > 0 && !blockStarted) {
        blockStarted = Clock();
    } else if (workingCount == 0 && blockStarted) {
        endedBlocks += Clock() - *blockStarted;
        blockStarted.reset();
    }
}

ExpensiveWorkHandle ExpensiveWorkCoordinator::StartWork() {
    ++workingCount;
    UpdateTracking();
    return ExpensiveWorkHandle(std::make_shared<ExpensiveWorkHandle::Worker>());
}

bool ExpensiveWorkCoordinator::IsWorkTimeExceeded() {
    using namespace std::chrono;
    float limit = LimitMs;
    for (const float multiplier : multipliers) limit *= multiplier;
    const auto used = endedBlocks + (blockStarted ? Clock() - *blockStarted : nanoseconds{0});
    // The cast drops fractions: with a limit of 2, 2.9 ms count as 2 and pass, and 3 ms exceed it.
    return limit < float(duration_cast<milliseconds>(used).count());
}

Scope ExpensiveWorkCoordinator::MultiplierScope(float multiplier) {
    // A list keeps its other iterators valid on erase, so scopes may end in any order.
    return DisposeCallback([place = multipliers.insert(multipliers.end(), multiplier)] { multipliers.erase(place); });
}

void ExpensiveWorkCoordinator::Reset() {
    // An open block goes on, but counts only from now.
    if (blockStarted) blockStarted = Clock();
    endedBlocks = {};
}

// ------------------------------------------------------------------------------------------------------------- handle

ExpensiveWorkHandle& ExpensiveWorkHandle::operator=(ExpensiveWorkHandle&& other) {
    std::swap(_worker, other._worker);
    // After the swap this ends the work that the target held before.
    other.Dispose();
    return *this;
}

bool ExpensiveWorkHandle::Working() const { return _worker && _worker->activeYields == 0; }
bool ExpensiveWorkHandle::IsWorkTimeExceeded() const { return ExpensiveWorkCoordinator::IsWorkTimeExceeded(); }

void ExpensiveWorkHandle::Dispose() {
    const auto worker = std::exchange(_worker, nullptr);
    if (!worker) return;
    worker->isActive = false;
    // During a Yield the worker has already left the count and must not be taken off twice.
    if (worker->activeYields == 0) --workingCount;
    ExpensiveWorkCoordinator::UpdateTracking();
}

Task<> ExpensiveWorkHandle::YieldIfNecessary(CancelToken ct) const {
    return IsWorkTimeExceeded() ? Yield(std::move(ct)) : Finished();
}
Task<> ExpensiveWorkHandle::Yield(CancelToken ct) const { return WaitForNextFrame(_worker, std::move(ct)); }

Task<> ExpensiveWorkHandle::WaitForNextFrame(std::shared_ptr<Worker> worker, CancelToken ct) {
    struct Rest {
        Worker& worker;
        explicit Rest(Worker& worker) : worker(worker) {
            // Overlapping waits of one handle count once: the first takes it out, the last puts it
            // back unless it was disposed meanwhile.
            if (worker.activeYields++ == 0 && worker.isActive) --workingCount;
            ExpensiveWorkCoordinator::UpdateTracking();
        }
        ~Rest() {
            if (--worker.activeYields == 0 && worker.isActive) ++workingCount;
            ExpensiveWorkCoordinator::UpdateTracking();
        }
    } const rest{*worker};
    co_await NextFrame(std::move(ct));
}
