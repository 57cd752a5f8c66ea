// The lessons that the game itself knows, and the templates of their flows.
#pragma once
#include "gamedata/activities/DistrictDefinition.h"

class TutorialData : public GameDatabaseElement {
public:
    Ref<TutorialStepDefinition> GameplayTutorial;          // driving
    Ref<TutorialStepDefinition> CarPurchase;               // the first car
    Ref<TutorialStepDefinition> MetagameLoopInstructions;  // the garage
    Ref<TutorialStepDefinition> CruiseInstructions;        // on the street: after the first race, or without one
    Ref<DistrictDefinition> GameplayTutorialDistrict;
    AssetReference<Template> GameplayTutorialProcessPrefab, MetagameTutorialGarageProcessPrefab,
        MetagameTutorialEnterRaceProcessPrefab, MetagameTutorialExitRaceProcessPrefab, TutorialDialogueScreen;
    FIELDS_OF_DERIVED(TutorialData, GameDatabaseElement, GameplayTutorial, CarPurchase, MetagameLoopInstructions,
                      CruiseInstructions, GameplayTutorialDistrict, GameplayTutorialProcessPrefab,
                      MetagameTutorialGarageProcessPrefab, MetagameTutorialEnterRaceProcessPrefab,
                      MetagameTutorialExitRaceProcessPrefab, TutorialDialogueScreen)
};
