/*
 * Reports an attempt to the server, shows the predicted change of the contract and then carries
 * out the chosen end action. Submit leads: it makes the report first, shows the card, and looks at
 * the answer only afterwards. Retry and Skip take over that same report task and wait for it in
 * their own way. The answers end in IsAccepted, which turns a failure into a failed Proceed.
 */
#include "challenges/kinds/AttemptResult.h"

#include "app/navigation/DistrictNavReqs.h"
#include "challenges/kinds/AttemptSteps.h"
#include "contracts/ContractProgressScreenBuilder.h"
#include "shell/UiHelper.h"
#include "world/sound/SoundController.h"

Task<> AttemptResult::Submit(RuntimeDisposeCallback contractLock, RuntimeDisposeCallback hiddenChallenges) const {
    // The static overload works on a copy, so the coroutine does not depend on this object staying
    // alive while it waits.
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

Task<> AttemptResult::Send(AttemptResult result) {
    co_await result.Client->ReportContractChallengeResult(result.Challenge, result.Succeeded);
}

// The player saw what should have come of the attempt. Where the server does not take it they have read so, and see
// what is true.
Task<bool> AttemptResult::IsAccepted(AttemptResult result, Task<bool> answer) {
    co_await answer.Ended();
    if (!answer.HasFailed()) co_return answer.Result();
    // The failure is not thrown on to the caller: it goes into Proceed, and the false tells Retry
    // not to travel.
    answer.MarkObserved();
    result.Proceed.TryFail(answer.Failure());
    co_return false;
}

Task<> AttemptResult::Submit(AttemptResult result, RuntimeDisposeCallback contractLock,
                             RuntimeDisposeCallback hiddenChallenges) {
    // As locals, the scopes end with the body in reverse order: the hidden challenges first, then
    // the sound, the contract lock last.
    const auto locked = std::move(contractLock);
    const auto muffled = SoundController::Instance()->MuffleScope();
    const auto hidden = std::move(hiddenChallenges);
    // Worked out before the report is made, so that the report cannot change the contract from
    // which the prediction starts.
    const auto change = result.Predict(result.Succeeded);
    const auto report = Send(result);
    if (change.AnyChange()) co_await Reveal(result, change);
    switch (result.EndAction) {
        case ChallengeAttemptEndAction::None:
            co_await IsAccepted(result, UiHelper::Report(report));
            break;
        case ChallengeAttemptEndAction::Retry:
            co_await Retry(result, report);
            break;
        case ChallengeAttemptEndAction::Skip:
            co_await Skip(result, report);
            break;
    }
}

Task<> AttemptResult::Retry(AttemptResult result, Task<> report) {
    return AttemptSteps::InTheDark(&result.CarProvider->ActiveCar(), [result, report](this auto) -> Task<> {
        if (co_await IsAccepted(result, UiHelper::Report(report)))
            result.Proceed.TrySet(CruiseNavReq::FastTravelTo(result.Challenge->ChallengeDefinition));
    });
}

// It follows the attempt for which it pays. Nobody has paid before it is answered: the player may leave it.
Task<> AttemptResult::Skip(AttemptResult result, Task<> report) {
    const auto change = result.Predict(true);
    // Taking the closure by value puts its captures into the coroutine's frame, where they outlast
    // the lambda itself.
    const auto skip = [result](this auto) -> Task<> {
        co_await result.Client->SkipContractChallenge(result.Challenge);
    };
    // If the report throws, the skip behind it is not sent.
    const auto first = [](this auto, Task<> report, auto skip) -> Task<> {
        co_await report;
        co_await skip();
    };
    const auto sent = std::make_shared<std::optional<Task<>>>(first(report, skip));
    co_await Reveal(result, change);
    co_await IsAccepted(result, UiHelper::Insist([sent, skip] {
                            // The first call takes the task made before the card was shown and
                            // empties the holder. A later call finds nothing there and makes a new
                            // skip request.
                            const auto known = std::exchange(*sent, std::nullopt);
                            return known ? *known : skip();
                        }));
}
