/*
 * Parks tasks at points of the frame until their condition holds, and carries work to background
 * threads and back. Until queues a wait, Run tests the queue and completes what is due, and the
 * free functions such as Delay and WaitWhile are conditions built on top of that. Work given to
 * RunOnWorker runs on a detached thread; its follow-up passes through PostToMain and runs when
 * RunPostedActions is next called.
 */
#include "engine/core/Waits.h"

#include <algorithm>
#include <condition_variable>
#include <cstdlib>
#include <mutex>
#include <thread>

#include "engine/core/Errand.h"
#include "engine/core/Log.h"
#include "engine/core/Workers.h"

FramePoint FramePoint::PhysicsStep;
FramePoint FramePoint::PreUpdate;
FramePoint FramePoint::Update;
FramePoint FramePoint::Last;

Task<> FramePoint::Next(CancelToken token) { return Until({}, std::move(token)); }

Task<> FramePoint::Until(std::function<bool()> isMet, CancelToken token) {
    auto wait = std::make_unique<Wait>();
    const auto task = wait->done.Get();
    // A token that is already stopped gives a cancelled task at once, and nothing is queued.
    if (token.stop_requested()) {
        wait->done.TryCancel();
        return task;
    }
    wait->isMet = std::move(isMet);
    // Cancelling only completes the task. The entry stays in _waits until Run erases it, so a
    // cancel in the middle of Run does not shift the waits it is walking over.
    if (token.stop_possible()) wait->onCancel.emplace(std::move(token), [done = wait->done] { done.TryCancel(); });
    _waits.push_back(std::move(wait));
    return task;
}

void FramePoint::Run() {
    // Waits begun from here on are tested from the next time on; they only ever join at the end.
    const auto count = _waits.size();
    for (std::size_t i = 0; i < count; ++i) {
        // Reached by index because a condition or a resumed task may begin a new wait: push_back
        // on a deque invalidates iterators, while the Wait itself stays where it is.
        auto& wait = *_waits[i];
        if (wait.done.IsDone()) continue;
        try {
            if (wait.isMet && !wait.isMet()) continue;
        } catch (...) {
            // A condition that throws fails its own task only; the waits after it are still
            // tested.
            wait.onCancel.reset();
            wait.done.TryFail(std::current_exception());
            continue;
        }
        // Unregistered before the task resumes, so that a stop requested by the resumed task no
        // longer calls back into this wait.
        wait.onCancel.reset();
        wait.done.TrySet();
    }
    std::erase_if(_waits, [](const auto& wait) { return wait->done.IsDone(); });
}

void FramePoint::CancelAll() {
    // Clean-up may wait again, and is cancelled again.
    for (int round = 0; round < 100; ++round) {
        bool isEmpty = true;
        for (auto* point : {&PhysicsStep, &PreUpdate, &Update, &Last}) {
            // The whole queue is taken out first. Waits begun by the tasks being cancelled land in
            // the emptied queue and are met later in this round or in the next; the limit on
            // rounds ends this even if a task waits again after each cancel.
            for (const auto& wait : std::exchange(point->_waits, {})) {
                isEmpty = false;
                wait->onCancel.reset();
                wait->done.TryCancel();
            }
        }
        if (isEmpty) return;
    }
}

// With 0 or fewer frames nothing is awaited and the token is not looked at.
Task<> DelayFrames(int frames, CancelToken token) {
    for (int i = 0; i < frames; ++i) co_await NextFrame(token);
}

// The end is fixed at the call, so on the scaled clock the delay stands still while the scale is
// 0. Even 0 seconds last until the next run of Update. The small tolerance keeps rounding in the
// summed frame times from costing one more frame.
Task<> Delay(double seconds, Clock clock, CancelToken token) {
    const double end = Time::Of(clock) + seconds;
    return WaitUntil([=] { return Time::Of(clock) >= end - 1e-6; }, std::move(token));
}

Task<> WaitUntil(std::function<bool()> isMet, CancelToken token) {
    return FramePoint::Update.Until(std::move(isMet), std::move(token));
}

Task<> WaitWhile(std::function<bool()> holds, CancelToken token) {
    return WaitUntil([holds = std::move(holds)] { return !holds(); }, std::move(token));
}

Task<> WaitUntilCancelled(CancelToken token) {
    const Completion<> done;
    // A stop_callback on a token that is already stopped runs at once, so the await below then
    // finds its task done. With a token that cannot be stopped, this wait does not end.
    const std::stop_callback onCancel(token, [done] { done.TrySet(); });
    co_await done.Get();
}

// ------------------------------------------------------------------------------------------------------------ threads

namespace {

struct Posted {
    std::mutex mutex;
    std::vector<std::function<void()>> actions;
};
Posted& ThePosted() {
    // Deliberately not freed: detached workers may still post while the program is shutting down.
    static auto& posted = *new Posted;
    return posted;
}

// A fixed set of detached threads that take work from one queue in the order it was added. _mutex
// guards the queue, _busy and _isOver, and is released while work runs. Work must not let an
// exception escape, as that would end the program.
class WorkerThreads {
public:
    WorkerThreads() {
        // Leaves one hardware thread to the main thread: 8 give 7 workers. An unknown count is
        // reported as 0 and still gives one.
        for (unsigned i = 0; i < std::max(2u, std::thread::hardware_concurrency()) - 1; ++i) {
            std::thread([this] { Work(); }).detach();
        }
    }
    void Add(std::function<void()> work) {
        {
            const std::scoped_lock lock(_mutex);
            _queue.push_back(std::move(work));
        }
        _changed.notify_one();
    }
    // Before the program frees what they use. Whoever hangs is left behind.
    void Finish() {
        std::unique_lock lock(_mutex);
        // From here on the condition in Work stays false, so queued work that has not begun is not
        // started. Only work under way is waited for, up to two seconds.
        _isOver = true;
        _rested.wait_for(lock, std::chrono::seconds(2), [this] { return _busy == 0; });
    }

private:
    void Work() {
        std::unique_lock lock(_mutex);
        while (true) {
            _changed.wait(lock, [this] { return !_queue.empty() && !_isOver; });
            auto work = std::move(_queue.front());
            _queue.pop_front();
            ++_busy;
            lock.unlock();
            work();
            // Frees what the work captured while the lock is open and before _busy drops, so
            // Finish waits for that clean-up as well.
            work = {};
            lock.lock();
            --_busy;
            _rested.notify_all();
        }
    }
    std::mutex _mutex;
    std::condition_variable _changed, _rested;
    int _busy = 0;
    bool _isOver = false;
    std::deque<std::function<void()>> _queue;
};

}  // namespace

void PostToMain(std::function<void()> action) {
    const std::scoped_lock lock(ThePosted().mutex);
    ThePosted().actions.push_back(std::move(action));
}

void RunPostedActions() {
    std::vector<std::function<void()>> actions;
    {
        const std::scoped_lock lock(ThePosted().mutex);
        // Swapped out under the lock and run without it, so an action can itself call PostToMain
        // without a deadlock. What it posts runs at the next call.
        actions.swap(ThePosted().actions);
    }
    for (const auto& action : actions) {
        try {
            action();
        } catch (...) {
            Log::Exception(std::current_exception());
        }
    }
}

void task_detail::RunOnWorker(std::function<void()> work, std::function<void()> onMainThread) {
    if (Workers::AreResting) {
        // Runs on the calling thread, but the follow-up still goes through the posted actions, so
        // it comes later in either mode.
        work();
        if (onMainThread) PostToMain(std::move(onMainThread));
        return;
    }
    // Not freed, because the detached threads keep using the object. The static below registers
    // Finish once, at the first use.
    static auto& workers = *new WorkerThreads;
    [[maybe_unused]] static const int end = std::atexit([] { workers.Finish(); });
    // Tasks are the main thread's: what completes one is handed back whole, never copied or freed here.
    workers.Add([work = std::move(work), onMainThread = std::move(onMainThread), errand = Errand()] mutable {
        work();
        if (onMainThread) PostToMain(std::move(onMainThread));
    });
}
