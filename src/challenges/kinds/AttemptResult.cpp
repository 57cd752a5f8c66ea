#include "challenges/kinds/AttemptResult.h"

#include "app/navigation/DistrictNavReqs.h"
#include "challenges/kinds/AttemptSteps.h"
#include "contracts/ContractProgressScreenBuilder.h"
#include "gamedata/GameDatabase.h"
#include "shell/UiHelper.h"
#include "store/TransactionPreApprovalHandler.h"
#include "world/sound/SoundController.h"

Task<> AttemptResult::Submit(RuntimeDisposeCallback contractLock, RuntimeDisposeCallback hiddenChallenges) const {
    return Submit(*this, std::move(contractLock), std::move(hiddenChallenges));
}

ContractActivitySubmissionBreakdown AttemptResult::Predict(bool succeeded) const {
    return ContractActivitySubmissionBreakdown::Predict(*Challenge->Contract, Challenge->ChallengeDefinition,
                                                        succeeded);
}

// Its card hides the road: until it is gone the car brakes.
Task<> AttemptResult::Reveal(AttemptResult result, ContractActivitySubmissionBreakdown change) {
    const auto& cars = *result.CarProvider;
    const auto brake = cars.HasActiveCar() ? cars.ActiveCar().HoldBrake() : Scope();
    co_await ContractProgressScreenBuilder::Create(result.Client->GameData(), result.Challenge->Contract, change)
        .ShowForChallenge();
}

// The player saw what should have come of the attempt. Where the server does not know of it they read so, and see what
// is true.
Task<bool> AttemptResult::IsAccepted(AttemptResult result, Report report) {
    co_await report.Ended();
    if (!report.HasFailed()) co_return true;
    report.MarkObserved();
    co_await UiHelper::TryHandleExceptionOrReject(report.Failure(), result.Proceed);
    if (result.Client) result.Client->SyncGameData().Forget();
    co_return false;
}

Task<> AttemptResult::Submit(AttemptResult result, RuntimeDisposeCallback contractLock,
                             RuntimeDisposeCallback hiddenChallenges) {
    const auto locked = std::move(contractLock);
    const auto muffled = SoundController::Instance()->MuffleScope();
    const auto hidden = std::move(hiddenChallenges);
    const auto change = result.Predict(result.Succeeded);
    const auto report = result.Client->ReportContractChallengeResult(result.Challenge, result.Succeeded);
    if (change.AnyChange()) co_await Reveal(result, change);
    switch (result.EndAction) {
        case ChallengeAttemptEndAction::None:
            co_await IsAccepted(result, report);
            break;
        case ChallengeAttemptEndAction::Retry:
            co_await Retry(result, report);
            break;
        case ChallengeAttemptEndAction::Skip:
            co_await Skip(result, report);
            break;
    }
}

Task<> AttemptResult::Retry(AttemptResult result, Report report) {
    co_await AttemptSteps::InTheDark(&result.CarProvider->ActiveCar(), [result, report](this auto) -> Task<> {
        co_await report.Ended();
        if (!report.HasFailed())
            result.Proceed.TrySet(CruiseNavReq::FastTravelTo(result.Challenge->ChallengeDefinition));
    });
    co_await IsAccepted(result, report);
}

Task<> AttemptResult::Skip(AttemptResult result, Report report) {
    const auto approval = co_await [](this auto, AttemptResult result) -> Task<std::optional<PreApprovalResult>> {
        const auto brake = result.CarProvider->ActiveCar().HoldBrake();
        co_return co_await UiHelper::AttemptOrReject(
            TransactionPreApprovalHandler::Create(*result.Client, GameDatabase::First<MetagameData>().ChallengeSkipCost)
                .SetWillFollowThroughAutomatically()
                .Run(),
            result.Proceed);
    }(result);
    if (!approval || !(*approval)->MayProceed()) {
        co_await IsAccepted(result, report);
        co_return;
    }
    const auto change = result.Predict(true);
    const auto skipped = [](this auto, AttemptResult result, Report report) -> Report {
        co_await report;
        co_return co_await result.Client->SkipContractChallenge(result.Challenge);
    }(result, report);
    co_await Reveal(result, change);
    co_await IsAccepted(result, skipped);
}
