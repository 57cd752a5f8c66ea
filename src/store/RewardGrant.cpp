#include "store/RewardGrant.h"

#include "foundation/CancelOnDisposeCts.h"
#include "store/transactions/PurchaseDialogs.h"
#include "ui/LoadingIndicator.h"

Task<> RewardGrant::Present(RewardPresenterScreenBuilder presentation, Call grant, CancelToken ct,
                            std::optional<std::string> loadingText) {
    auto showing = CancelOnDisposeCts::Create(ct);
    const Task<> granted = grant();
    const Task<> shown = presentation.RewardStageInputs().empty() ? Finished() : presentation.Show(showing.Token());
    co_await WhenAny(shown, granted);
    if (granted.HasFailed()) showing.Cancel();
    co_await shown.Ended();
    shown.MarkObserved();
    const auto waiting = LoadingIndicator::Instance()->ShowScope(std::move(loadingText),
                                                                 LoadingIndicatorFeature::FullScreenLoadingIndicator);
    co_await granted;
    co_await shown;
}

Task<bool> RewardGrant::PresentOrTell(RewardPresenterScreenBuilder presentation, Call grant, CancelToken ct) {
    const auto isGranted = std::make_shared<bool>(false);
    const auto call = [grant = std::move(grant), isGranted](this auto) -> Task<> {
        co_await grant();
        *isGranted = true;
    };
    const auto done = Present(std::move(presentation), call, std::move(ct));
    co_await done.Ended();
    if (*isGranted || done.WasCancelled()) co_return *isGranted;
    done.MarkObserved();
    co_await PurchaseDialogs::TellFailure(done.Failure());
    co_return false;
}
