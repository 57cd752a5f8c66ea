// Work that runs on another thread while the main one goes on, and is waited for within the same frame or step.
// For results that a task can await, see OnWorker.
#pragma once
#include <functional>
#include <memory>

class Job {
public:
    Job() = default;  // nothing to do, done already
    explicit Job(std::function<void()> work);
    Job(Job&&) = default;
    Job& operator=(Job&& other) {
        Wait();
        _state = std::move(other._state);
        return *this;
    }
    ~Job() { Wait(); }

    // Does the work itself where no other thread has begun. Work must not throw.
    void Wait();

private:
    struct State;
    std::shared_ptr<State> _state;
};
