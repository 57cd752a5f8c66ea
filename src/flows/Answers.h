// Waits that the flows share.
#pragma once
#include "foundation/DestroyOnDispose.h"
#include "shell/UiHelper.h"
#include "ui/LoadingIndicator.h"

// Waits for what a screen answers. The screen takes its leave on every path.
template<class Screen, class... Values>
auto AnswerOf(Screen& screen, Event<Values...>& answer, CancelToken ct) {
    return WithScopes([&screen, &answer, ct](AsyncScopes& scopes) {
        scopes.Add(screen);
        return answer.Next(ct);
    });
}

// Tells the player to wait until the call has ended.
template<class T>
Task<T> WhileLoading(Task<T> call, std::optional<std::string> description = {},
                     LoadingIndicatorFeature features = LoadingIndicatorFeature::FullScreenLoadingIndicator) {
    const auto loading = LoadingIndicator::Instance()->ShowScope(std::move(description), features);
    co_return co_await call;
}

// A step of a flow that the player may have to take more than once. It comes to success, to the way back, or to
// nothing: then it is offered again, as after a failure that the player can read.
using StepOutcome = std::optional<bool>;
inline Task<bool> OfferStep(std::function<Task<StepOutcome>()> step) {
    while (true) {
        const auto outcome = co_await UiHelper::Attempt(step());
        if (outcome && *outcome) co_return **outcome;
    }
}
