// Waits that many flows share.
#pragma once
#include <optional>

#include "engine/core/Task.h"
#include "engine/core/Waits.h"
#include "engine/frame/App.h"

// Pauses of the application, its returns, or both, one after the other:
//
//   const auto resumes = AsyncTaskUtilities::EveryApplicationResume();
//   while (true) { co_await resumes.Next(ct); Refresh(); }
class ApplicationPauses {
public:
    explicit ApplicationPauses(std::optional<bool> subscribedPauseState) : _wanted(subscribedPauseState) {}
    Task<> Next(CancelToken ct) const { return Next(_wanted, std::move(ct)); }

private:
    static Task<> Next(std::optional<bool> wanted, CancelToken ct) {
        while (true) {
            const bool isPaused = co_await App::OnPause.Next(ct);
            if (!wanted || *wanted == isPaused) co_return;
        }
    }
    std::optional<bool> _wanted;
};

class AsyncTaskUtilities {
public:
    // Heavy loading leaves uneven frames behind: shows begin after them.
    static Task<> WaitForStableFramerate(CancelToken ct) { return DelayFrames(15, std::move(ct)); }
    // Nothing is left to collect here: memory is freed as it falls out of use.
    static Task<> GcAndWaitForStableFrameRate(CancelToken ct) { return WaitForStableFramerate(std::move(ct)); }

    // What ends first decides, be it a failure. The other runs on.
    template<class T>
    static Task<T> FirstResult(Task<T> task1, Task<T> task2) {
        const auto first = WhenAny(task1, task2);
        co_return co_await (co_await first == 0 ? task1 : task2);
    }

    static ApplicationPauses EveryApplicationPause() { return ApplicationPauses(true); }
    static ApplicationPauses EveryApplicationResume() { return ApplicationPauses(false); }
};
