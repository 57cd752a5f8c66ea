// The last step of the work on a car: the bill is paid, the changes are given up, or the work goes on.
#include "customisation/CustomisationProcess.h"
#include "customisation/checkout/CheckoutScreen.h"
#include "gamedata/GameDatabase.h"
#include "shell/UiHelper.h"
#include "store/TransactionPreApprovalHandler.h"
#include "ui/LoadingIndicator.h"

Task<bool> CustomisationProcess::DoCheckoutScreen(CancelToken ct) {
    return WithScopes([=, this](AsyncScopes& scopes) -> Task<bool> {
        auto& screen = scopes.Add(CheckoutScreen::Instantiate(_gameServerClient, _garageState));
        _garageState->CarOverrides().ClearAllOverrides();
        _garageState->SetCar(Build());
        const Completion<bool> done;
        screen.OnBackClicked.Add(this, [done] { done.TrySet(false); });
        screen.OnCheckoutClick.Add(this, [=, this] { Checkout(done, ct).Forget(); });
        screen.OnDiscardClick.Add(this, [=, this] { Discard(done, ct).Forget(); });
        co_return co_await Attach(done.Get(), ct);
    });
}

Task<> CustomisationProcess::Checkout(Completion<bool> done, CancelToken ct) {
    if (done.IsDone()) co_return;  // pressed again while the screen leaves
    if (const auto refusal = Refusal::BesidesMoney(BuildCheckout::WhyNot(Build(), _gameServerClient->GameData())))
        co_return co_await UiHelper::ShowRefusal(*refusal, ct);
    const auto cost = CarBuildDelta::Calculate(*Session().InitialBuild, Build()).CalculateCostToApply();
    auto approval = co_await UiHelper::Attempt(TransactionPreApprovalHandler::Create(*_gameServerClient, cost)
                                                   .SetWillFollowThroughAutomatically()
                                                   .RunOrTell(ct));
    if (!approval || !(*approval)->MayProceed() || done.IsDone()) co_return;
    const auto update = _gameServerClient->UpdateCarBuild(EditedCar(), Build(), ct);
    {
        const auto loading = LoadingIndicator::Instance()->ShowScope(
            TextOf(_checkingOut), LoadingIndicatorFeature::FullScreenLoadingIndicator);
        co_await update.Ended();
    }
    approval.reset();
    if (co_await UiHelper::TryOrTell(update, ct)) done.TrySet(true);
}

Task<> CustomisationProcess::Discard(Completion<bool> done, CancelToken ct) {
    if (co_await UiHelper::RequestConfirmation({.Body = TextOf(_discardWarning)}, UiHelper::Safe::Cancel,
                                               UiHelper::DialogTheme::Warning, ct))
        done.TrySet(true);
}

// Nothing else leads out of the work where all of the livery is to go.
Task<> CustomisationProcess::RefuseLivery(Completion<bool> discarded, CancelToken ct) {
    const UiHelper::DialogTexts texts{.Body = Refusal{Refusal::LiveryTooComplex}.Text(),
                                      .Ok = TextOf(_discardChanges),
                                      .Cancel = TextOf(GameDatabase::First<CommonLocalization>().OkButton)};
    if (co_await UiHelper::RequestConfirmation(texts, UiHelper::Safe::Cancel, UiHelper::DialogTheme::Error, ct))
        co_await Discard(discarded, ct);
}
