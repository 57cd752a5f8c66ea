/*
 * Runs the stages that challenge attempts share: moving the car under a black cover, the
 * introduction with its countdown, and the end with the choice of what comes next. The brake is
 * held as a scope inside a stage, so it is let go when that stage returns or throws. The driving
 * itself lies between introduction and end and belongs to the caller.
 */
#include "challenges/kinds/AttemptSteps.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "gamedata/GameDatabase.h"
#include "hud/RaceScreens.h"
#include "model/CarSettling.h"
#include "model/ContractActivities.h"
#include "shell/InstructionalPanelsScreen.h"
#include "shell/UiHelper.h"
#include "ui/BlackoutScreen.h"
#include "world/props/DestructibleBase.h"

REGISTER_TYPE(CommonChallengeSettings);

Task<> AttemptSteps::InTheDark(Ref<CarManager> car, std::function<Task<>()> work) {
    // Declared outside the scopes, so the brake outlasts both the work and the cover.
    const auto brake = car->HoldBrake();
    co_await WithScopes([work](this auto, AsyncScopes& scopes) -> Task<> {
        scopes.Add(co_await BlackoutScreen::Instance()->ShowScopeAsync());
        co_await work();
    });
}

Task<> AttemptSteps::GoToStart(Ref<CarManager> car, PosAndRot start, std::function<void()> prepare, CancelToken ct) {
    return InTheDark(car, [car, start, prepare, ct](this auto) -> Task<> {
        DestructibleUtility::ResetAll();
        car->ResetToLocation(start.Position, start.Rotation);
        // The car has to come to rest before prepare runs, because a caller may reset its tracking
        // there and needs the car at its final place.
        co_await CarSettling::WaitForCarsToSettle(false, ct);
        prepare();
        co_await Delay(0.5, Clock::Scaled, ct);
    });
}

Task<> AttemptSteps::Introduce(Ref<CarManager> car, Ref<ContractChallenge> challenge, bool showInstructions,
                               CancelToken ct) {
    const auto brake = car->HoldBrake();
    const auto& definition = challenge->ChallengeDefinition;
    // Title and lights know no token: who is gone leaves them to themselves.
    co_await Attach(ChallengeIntroScreen::Show(definition, challenge->Contract->Color), ct);
    if (showInstructions) {
        // Held until the panels are done, since they are taken from this asset.
        const HeldAsset<Template> help(definition->ChallengeType()->InstructionsTemplate.Key);
        co_await InstructionalPanelsScreen::Show(help->Root().GetComponent<InstructionalPanelsScreen>(), true, ct);
    }
    co_await Attach(CountdownScreen::Show(), ct);
}

Task<ChallengeAttemptEndAction> AttemptSteps::ShowEnd(ChallengeGameplayProcessBase::Attempt attempt,
                                                      Ref<ContractChallenge> challenge, Ref<GameServerClient> client,
                                                      Ref<CarManager> car, Ref<ChallengeHudScreen> hud,
                                                      std::function<Task<>()> showResult, CancelToken ct) {
    using enum ChallengeAttemptEndAction;
    // If one more failure would fail the contract, there is no choice to offer: the result is
    // shown to its end and None is returned.
    const bool isLastTry = ContractActivities::FailureAfter(*challenge->Contract, false) != ContractFailureReason::None;
    if (attempt->Succeeded() || isLastTry) {
        co_await Attach(showResult(), ct);
        co_return None;
    }
    const auto brake = car->HoldBrake();
    // Not awaited, so that the buttons can come up while the result is still on show.
    showResult().Forget();
    const auto& skipCost = GameDatabase::First<MetagameData>().ChallengeSkipCost;
    while (true) {
        const auto action =
            co_await hud->ShowActionButtons(true, ContractActivities::IsSkippable(*challenge), skipCost, ct);
        if (action != Skip) co_return action;
        const auto approval = co_await UiHelper::Attempt(
            TransactionPreApprovalHandler::Create(*client, skipCost).SetWillFollowThroughAutomatically().RunOrTell(ct));
        // Without an approval, or with one that may not proceed, the buttons come again; a skip
        // leaves the loop only once it is approved.
        if (!approval || !(*approval)->MayProceed()) continue;
        attempt->SkipApproval = *approval;
        co_return action;
    }
}
