// From the first garage over the first two contracts to the first race: each place is pointed at, and the player
// presses it.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "backend/GameServerClient.h"
#include "contracts/ContractsProcess.h"
#include "foundation/DestroyOnDispose.h"
#include "shell/InstructionalPanelsScreen.h"

class MetagameTutorialGarageProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    // Ends behind a black screen, with the map still open.
    static Task<QvrNavigationRequestRef> Run(Ref<RectTransform> playButton, Ref<GameServerClient> gameServerClient,
                                             CancelToken ct);
    FIELDS(MetagameTutorialGarageProcess, GarageIntroDialogue, OpenWorldMapDialogue, ActivateRegularContractDialogue,
           ActivateCurrencyContractDialogue, GoToRaceDialogue, ContractsInstructionalTemplate)

private:
    Task<QvrNavigationRequestRef> DoRun(Ref<RectTransform> playButton, Ref<GameServerClient> gameServerClient,
                                        CancelToken ct);
    static Task<> Say(Ref<LocalizedString> dialogue, Ref<RectTransform> hotspot, CancelToken ct);
    static Task<> StartContract(Ref<LocalizedString> dialogue, ContractProcessMode mode,
                                Ref<GameServerClient> gameServerClient, CancelToken ct);

    Ref<LocalizedString> GarageIntroDialogue, OpenWorldMapDialogue, ActivateRegularContractDialogue,
        ActivateCurrencyContractDialogue, GoToRaceDialogue;
    Ref<InstructionalPanelsScreen> ContractsInstructionalTemplate;
};
