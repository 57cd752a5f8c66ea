/*
 * Leads the player into the first race and says the last words after it. The enter process finds
 * the race's portal, waits for its gate to open, points at the play button and returns a
 * navigation request for the race. The exit process shows the handoff dialogue and the cruising
 * instructions. Both instantiate their prefab only for as long as Run lasts, to read the texts
 * from it.
 */
#include "tutorial/MetagameTutorialRaceProcesses.h"

#include "app/navigation/DistrictNavReqs.h"
#include "challenges/RacePortal.h"
#include "challenges/RacePortalManager.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/services/Analytics.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "model/TutorialUtilities.h"
#include "model/metagame/TutorialData.h"
#include "shell/TutorialDialogueScreenBuilder.h"
#include "ui/BlackoutScreen.h"

REGISTER_TYPE(MetagameTutorialEnterRaceProcess);
REGISTER_TYPE(MetagameTutorialExitRaceProcess);

static constexpr double Patience = 5;  // seconds until the car is brought to the gate

Task<QvrNavigationRequestRef> MetagameTutorialEnterRaceProcess::Run(Ref<RacePortalManager> portalManager,
                                                                    Ref<CarManager> car,
                                                                    Ref<GameServerClient> gameServerClient,
                                                                    CancelToken ct) {
    const Scoped process(InstantiateAsset<MetagameTutorialEnterRaceProcess>(
        GameDatabase::First<TutorialData>().MetagameTutorialEnterRaceProcessPrefab.Key));
    const auto race = TutorialUtilities::SelectRaceForTutorial(*gameServerClient->GameData().ActiveCar());
    const auto portals = portalManager->ActivePortals();
    // Without a selected race no portal matches, so that case ends in the same exception as a race
    // whose portal is not active.
    const auto found = std::ranges::find_if(
        portals, [&](const auto& portal) { return race && portal->RaceDefinition() == race->RaceDefinition; });
    if (found == portals.end()) throw std::runtime_error("The first race has no portal here");
    const auto portal = *found;
    const auto isOpen = [portal] { return portal && portal->PortalScreenInstance(); };
    // The start time is taken anew at each call, so the second wait has its own five seconds. A
    // gate that stays shut costs about ten in all before the exception.
    const auto waitForIt = [=] {
        return WaitUntil(
            [=, since = Time::UnscaledNow()] { return isOpen() || Time::UnscaledNow() - since > Patience; }, ct);
    };
    co_await waitForIt();
    // The portal is tested again because it may have gone during the wait; its position could not
    // be read then.
    if (!isOpen() && portal) {
        const auto& gate = portal->Owner();
        car->ResetToLocation(gate.Position(), gate.Rotation());
        co_await waitForIt();
    }
    if (!isOpen()) throw std::runtime_error("The first race does not open its gate");
    co_await TutorialDialogueScreenBuilder::Create(TextOf(process->EnterRaceDialogue))
        .SplitDialogueUp()
        .WithBlackout(true, true)
        .WithHotspot(*portal->PortalScreenInstance()->PlayButton().Owner().GetComponent<RectTransform>())
        .Show(ct);
    // Waits for the black screen to be there, but not for its end, so the request is returned
    // without delay.
    const auto black = co_await BlackoutScreen::Instance()->ShowScopeAsync();
    black.DisposeAsync().Forget();
    co_return RaceNavReq::ForContractRace(race);
}

Task<> MetagameTutorialExitRaceProcess::Run(bool hasRaced, CancelToken ct) {
    const Scoped process(InstantiateAsset<MetagameTutorialExitRaceProcess>(
        GameDatabase::First<TutorialData>().MetagameTutorialExitRaceProcessPrefab.Key));
    // Without a race there is nothing to hand off from, so only the instructions are shown.
    if (hasRaced)
        co_await TutorialDialogueScreenBuilder::Create(TextOf(process->HandoffDialogue))
            .SplitDialogueUp()
            .SetCharacterBackwardsOnLastStep()
            .AddOptions(process->HandoffDialogueChoices)
            .WithBlackout(true, true)
            .Show(ct);
    co_await InstructionalPanelsScreen::Show(process->CruiseInstructions, false, ct);
    // Logged last, so an exception from the dialogue or the panels leaves the tutorial uncounted.
    Analytics::LogEvent("tutorial_complete");
}
