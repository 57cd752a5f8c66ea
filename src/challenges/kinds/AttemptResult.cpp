#include "challenges/kinds/AttemptResult.h"

#include "app/navigation/DistrictNavReqs.h"
#include "challenges/kinds/AttemptSteps.h"
#include "contracts/ContractProgressScreenBuilder.h"
#include "shell/UiHelper.h"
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

// The player saw what should have come of the attempt. It is kept while the server cannot be reached; where the server
// does not take it they read so, and see what is true.
Task<bool> AttemptResult::IsAccepted(AttemptResult result, Report report, std::function<Report()> sendAgain) {
    const auto sent = std::make_shared<std::optional<Report>>(report);
    const auto accepted = UiHelper::Insist([sent, sendAgain](this auto) -> Task<> {
        const auto known = std::exchange(*sent, std::nullopt);
        co_await (known ? *known : sendAgain());
    });
    co_await accepted.Ended();
    if (accepted.HasFailed()) {
        accepted.MarkObserved();
        result.Proceed.TryFail(accepted.Failure());
    } else if (accepted.Result()) {
        co_return true;
    }
    co_return false;
}

Task<> AttemptResult::Submit(AttemptResult result, RuntimeDisposeCallback contractLock,
                             RuntimeDisposeCallback hiddenChallenges) {
    const auto locked = std::move(contractLock);
    const auto muffled = SoundController::Instance()->MuffleScope();
    const auto hidden = std::move(hiddenChallenges);
    const auto change = result.Predict(result.Succeeded);
    const auto report = result.Send();
    if (change.AnyChange()) co_await Reveal(result, change);
    switch (result.EndAction) {
        case ChallengeAttemptEndAction::None:
            co_await IsAccepted(result, report, [result] { return result.Send(); });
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
    const auto goToStart = [result] {
        result.Proceed.TrySet(CruiseNavReq::FastTravelTo(result.Challenge->ChallengeDefinition));
    };
    co_await AttemptSteps::InTheDark(&result.CarProvider->ActiveCar(), [report, goToStart](this auto) -> Task<> {
        co_await report.Ended();
        if (!report.HasFailed()) goToStart();
    });
    if (co_await IsAccepted(result, report, [result] { return result.Send(); })) goToStart();
}

Task<> AttemptResult::Skip(AttemptResult result, Report report) {
    const auto change = result.Predict(true);
    const auto skip = [result](this auto, Report report) -> Report {
        co_await report;
        co_return co_await result.Client->SkipContractChallenge(result.Challenge);
    };
    const auto skipped = skip(report);
    co_await Reveal(result, change);
    co_await IsAccepted(result, skipped, [result, skip] { return skip(result.Send()); });
}
