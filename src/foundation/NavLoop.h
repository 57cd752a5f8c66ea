// Screens that follow each other: each request, one of a variant, has a step that answers it with the next one.
#pragma once
#include <variant>

#include "engine/core/Task.h"

// A step for each kind of request.
template<class... Step>
struct Steps : Step... {
    using Step::operator()...;
};

// Until a request is the one that leads out. No step begins once the place was left: what it works on may be gone.
//
//     co_await NavLoop<CloseNavReq>(BaseNavReq(HomeNavReq{}), [=, this](auto next) { return Do(next, ct); }, ct);
template<class Exit, class Request, class Step>
Task<Exit> NavLoop(Request request, Step step, CancelToken ct) {
    while (!std::holds_alternative<Exit>(request)) {
        ThrowIfCancelled(ct);
        const auto answer = [&]<class Next>(const Next& next) -> Task<Request> {
            if constexpr (std::is_same_v<Next, Exit>)
                return Finished(request);
            else
                return step(next);
        };
        request = co_await std::visit(answer, request);
    }
    co_return std::get<Exit>(request);
}
