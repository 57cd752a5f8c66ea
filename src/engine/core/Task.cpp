/*
 * Logs failures that no task waited for, and awaits releases one at a time, newest first.
 */
#include "engine/core/Task.h"

#include "engine/core/Log.h"

std::function<void(std::exception_ptr)> OnUnobservedFailure = [](const std::exception_ptr& failure) {
    Log::Exception(failure);
};

void task_detail::ReportUnobserved(const std::exception_ptr& failure) {
    if (OnUnobservedFailure && !IsCancellation(failure)) OnUnobservedFailure(failure);
}

Task<> AsyncScopes::ReleaseAll() {
    std::exception_ptr failure;
    while (!_releases.empty()) {
        // Taken out before the wait, because a release may add others, which then run next.
        auto release = std::move(_releases.back());
        _releases.pop_back();
        try {
            co_await release();
        } catch (...) {
            if (!failure) failure = std::current_exception();
        }
    }
    if (failure) std::rethrow_exception(failure);
}
