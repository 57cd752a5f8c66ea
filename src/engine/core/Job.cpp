/*
 * Offers the work to a worker thread and to whoever waits for it; the first to set the taken flag
 * runs it.
 */
#include "engine/core/Job.h"

#include <atomic>

#include "engine/core/Task.h"

struct Job::State {
    std::function<void()> work;
    std::atomic_flag isTaken;
    std::atomic_flag isDone;

    bool Run() {
        if (isTaken.test_and_set()) return false;
        work();
        isDone.test_and_set();
        isDone.notify_all();
        return true;
    }
};

Job::Job(std::function<void()> work) : _state(std::make_shared<State>()) {
    _state->work = std::move(work);
    task_detail::RunOnWorker([state = _state] { state->Run(); }, {});
}

void Job::Wait() {
    if (!_state) return;
    // The worker was first, so this blocks until it sets the done flag.
    if (!_state->Run()) _state->isDone.wait(false);
    _state.reset();
}
