#pragma once
#include "model/player/Car.h"

class TutorialUtilities {
public:
    // The race into which a new player is sent: the easiest kind among those of the car's running contracts. None
    // where they hold no race.
    static Ref<ContractRace> SelectRaceForTutorial(const Car& car);
};
