/*
 * Takes a contract from the press to its start: refusals first, then the approval of the cost,
 * then the call of Start under a full-screen loading indicator. OnStarted runs before the map
 * plays its intro, and any step that fails skips the rest.
 */
#include "contracts/flow/ContractActivation.h"

#include "app/navigation/IWorldMap.h"
#include "shell/UiHelper.h"
#include "store/TransactionPreApprovalHandler.h"
#include "ui/LoadingIndicator.h"

Task<> ContractActivation::RunOrTell(CancelToken ct) const { co_await UiHelper::TryOrTell(Run(*this, ct), ct); }

// Taken by value, so that the client, the offer and both callbacks live in the coroutine across
// its awaits, whatever becomes of the caller's object.
Task<> ContractActivation::Run(ContractActivation activation, CancelToken ct) {
    const auto& gameData = activation.Client->GameData();
    const auto& [car, offer] = std::tie(*gameData.ActiveCar(), activation.Offer);
    if (const auto refusal = Refusal::BesidesMoney(offer.WhyNot(car, gameData.Wallet())))
        co_return co_await UiHelper::ShowRefusal(*refusal, ct);
    auto handler = TransactionPreApprovalHandler::Create(*activation.Client, offer.CostFor(car));
    if (activation.StartsAfterTopUp) handler.SetWillFollowThroughAutomatically();
    const auto approval = co_await handler.RunOrTell(ct);  // held to the end: until then nothing else is bought
    if (!approval->MayProceed()) co_return;

    const auto waiting =
        LoadingIndicator::Instance()->ShowScope({}, LoadingIndicatorFeature::FullScreenLoadingIndicator);
    const auto contract = co_await activation.Start(gameData.ActiveCar());
    activation.OnStarted();
    if (IWorldMap::Instance) IWorldMap::Instance->PlayContractIntroAnimation(contract).Forget();
}
