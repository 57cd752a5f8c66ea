/*
 * Leads the player from the garage to the map, through two contracts and on to a race, and returns
 * where to navigate next. Run creates the process from its prefab and DoRun plays the fixed order
 * of steps. Say shows one dialogue, with a hotspot if it gets one, and StartContract joins such a
 * dialogue to a contract process. If no race is found after both, the result leads back to the
 * garage.
 */
#include "tutorial/metagame/MetagameTutorialGarageProcess.h"

#include "app/navigation/DistrictNavReqs.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "garage/GarageWays.h"
#include "map/WorldMapScreen.h"
#include "model/TutorialUtilities.h"
#include "model/metagame/TutorialData.h"
#include "realtime/ChatHub.h"
#include "shell/TutorialDialogueScreenBuilder.h"
#include "shell/UiHelper.h"
#include "ui/BlackoutScreen.h"

REGISTER_TYPE(MetagameTutorialGarageProcess);

// Static initialisation registers the process as the garage's first lessons. The comma makes the
// value true; the variable exists for the sake of the assignment.
static const bool IsKnown = (GarageWays::All().FirstLessons = &MetagameTutorialGarageProcess::Run, true);

Task<QvrNavigationRequestRef> MetagameTutorialGarageProcess::Run(Ref<RectTransform> playButton,
                                                                 Ref<GameServerClient> gameServerClient,
                                                                 CancelToken ct) {
    const Scoped process(InstantiateAsset<MetagameTutorialGarageProcess>(
        GameDatabase::First<TutorialData>().MetagameTutorialGarageProcessPrefab.Key));
    // Awaited here rather than passed on as a task, because the scoped process must outlive DoRun.
    co_return co_await process->DoRun(playButton, gameServerClient, ct);
}

Task<QvrNavigationRequestRef> MetagameTutorialGarageProcess::DoRun(Ref<RectTransform> playButton,
                                                                   Ref<GameServerClient> gameServerClient,
                                                                   CancelToken ct) {
    UiHelper::CloseAllOverlays();
    const auto quiet = ChatHub::HideBubbleScope();
    co_await Say(GarageIntroDialogue, {}, ct);
    co_await InstructionalPanelsScreen::Show(ContractsInstructionalTemplate, false, ct);
    co_await Say(OpenWorldMapDialogue, playButton, ct);
    const Ref map = WorldMapScreen::Instance();
    map->Open();
    const auto quietOnMap = ChatHub::HideBubbleScope();  // which would show it
    co_await StartContract(ActivateRegularContractDialogue, std::make_shared<RegularContractTutorialMode>(),
                           gameServerClient, ct);
    co_await StartContract(ActivateCurrencyContractDialogue, std::make_shared<CurrencyContractTutorialMode>(),
                           gameServerClient, ct);

    // Asked only after both contract steps, so that a contract signed in either can count.
    const auto race = TutorialUtilities::SelectRaceForTutorial(*gameServerClient->GameData().ActiveCar());
    if (!race) co_return std::make_shared<GarageNavReq>();  // both contracts were turned down: it begins again
    co_await Say(GoToRaceDialogue, map->PointAtRace(race), ct);
    const auto black = co_await BlackoutScreen::Instance()->ShowScopeAsync();
    // The release is started but not awaited, so the request is returned without waiting for it.
    black.DisposeAsync().Forget();
    co_return CruiseNavReq::FastTravelTo(race->RaceDefinition);
}

Task<> MetagameTutorialGarageProcess::Say(Ref<LocalizedString> dialogue, Ref<RectTransform> hotspot, CancelToken ct) {
    auto builder = TutorialDialogueScreenBuilder::Create(TextOf(dialogue)).SplitDialogueUp().WithBlackout(true, true);
    // Without a hotspot, as in the garage intro, the dialogue points at nothing.
    if (hotspot) builder.WithHotspot(*hotspot);
    co_await builder.Show(ct);
}

Task<> MetagameTutorialGarageProcess::StartContract(Ref<LocalizedString> dialogue, ContractProcessMode mode,
                                                    Ref<GameServerClient> gameServerClient, CancelToken ct) {
    const Ref map = WorldMapScreen::Instance();
    co_await Say(dialogue, map->ActivateContractTutorialRect()->GetComponent<RectTransform>(), ct);
    // Its outcome is not looked at: a contract turned down leads on like a signed one, and DoRun
    // finds out when it looks for a race.
    co_await ContractsProcess::Run(gameServerClient, mode, ct);
    // Lets the map come to rest before the next dialogue points at something on it. A map that is
    // gone ends the wait.
    co_await WaitWhile([map] { return map && map->IsPlayingAnimationSequence(); }, ct);
}
