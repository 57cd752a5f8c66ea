// The way into the first race, and the last words after it. The car is held meanwhile. Whoever has skipped the lessons
// gets only the help, on their first street.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "backend/GameServerClient.h"
#include "cars/CarManager.h"
#include "shell/InstructionalPanelsScreen.h"

class RacePortalManager;

class MetagameTutorialEnterRaceProcess final : public Component {
public:
    // Ends behind a black screen.
    static Task<QvrNavigationRequestRef> Run(Ref<RacePortalManager> portalManager, Ref<CarManager> car,
                                             Ref<GameServerClient> gameServerClient, CancelToken ct);
    FIELDS(MetagameTutorialEnterRaceProcess, EnterRaceDialogue)

private:
    Ref<LocalizedString> EnterRaceDialogue;
};

class MetagameTutorialExitRaceProcess final : public Component {
public:
    static Task<> Run(bool hasRaced, CancelToken ct);
    FIELDS(MetagameTutorialExitRaceProcess, HandoffDialogue, HandoffDialogueChoices, CruiseInstructions)

private:
    Ref<LocalizedString> HandoffDialogue;
    std::vector<Ref<LocalizedString>> HandoffDialogueChoices;
    Ref<InstructionalPanelsScreen> CruiseInstructions;
};
