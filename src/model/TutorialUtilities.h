#pragma once
#include "engine/assets/Assets.h"
#include "model/player/GameData.h"

class Template;

class TutorialUtilities {
public:
    // The race into which a new player is sent: the easiest kind among those of the car's running contracts. None
    // where they hold no race.
    static Ref<ContractRace> SelectRaceForTutorial(const Car& car);
    // The player lacks the lesson, and the content has the flow that gives it.
    static bool IsDue(const GameData& gameData, const Ref<TutorialStepDefinition>& lesson,
                      const AssetReference<Template>& process);
    static bool HasRaced(const GameData& gameData);  // begun one, at least
};
