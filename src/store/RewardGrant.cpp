/*
 * Runs a grant and its presentation side by side and joins them in a fixed order. Present lets the
 * call's failure cut the presentation short, then waits for both. PresentOrTell wraps the call to
 * note whether it went through, and turns a failure other than a cancellation into a message.
 */
#include "store/RewardGrant.h"

#include "foundation/CancelOnDisposeCts.h"
#include "shell/UiHelper.h"
#include "ui/LoadingIndicator.h"

RewardGrant::Waiting RewardGrant::LoadingIndicatorWith(std::optional<std::string> text) {
    return [text = std::move(text)] {
        auto* indicator = LoadingIndicator::Instance();  // none while the game ends
        return indicator ? Scope(indicator->ShowScope(text, LoadingIndicatorFeature::FullScreenLoadingIndicator))
                         : Scope();
    };
}

Task<> RewardGrant::Present(RewardPresenterScreenBuilder presentation, Call grant, CancelToken ct, Waiting waiting) {
    auto showing = CancelOnDisposeCts::Create(ct);
    const Task<> granted = grant();
    const Task<> shown = presentation.RewardStageInputs().empty() ? Finished() : presentation.Show(showing.Token());
    co_await WhenAny(shown, granted);
    if (granted.HasFailed()) showing.Cancel();
    co_await shown.Ended();
    shown.MarkObserved();
    const Scope untilGranted = waiting();
    // Awaited before shown, so that a refused grant comes out as its own failure and not as the
    // cancellation it caused above.
    co_await granted;
    co_await shown;
}

Task<bool> RewardGrant::PresentOrTell(RewardPresenterScreenBuilder presentation, Call grant, CancelToken ct,
                                      Waiting waiting) {
    const auto isGranted = std::make_shared<bool>(false);
    // Takes itself by value, so the coroutine owns its captures and does not depend on the lambda
    // living on.
    const auto call = [grant = std::move(grant), isGranted](this auto) -> Task<> {
        co_await grant();
        *isGranted = true;
    };
    const auto done = Present(std::move(presentation), call, std::move(ct), std::move(waiting));
    co_await done.Ended();
    // A granted call returns true even where the presentation was cancelled or failed; a
    // cancellation without a grant returns false and shows no message.
    if (*isGranted || done.WasCancelled()) co_return *isGranted;
    done.MarkObserved();
    co_await UiHelper::ShowErrorForException(done.Failure());
    co_return false;
}
