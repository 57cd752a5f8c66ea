// Plays the lessons of a scene outside the game, for those who work on them.
#pragma once
#include "tutorial/GameplayTutorialProcess.h"

class GameplayTutorialProcessTester final : public Component {
public:
    Ref<::GameplayTutorialProcess> GameplayTutorialProcess;
    Task<> Run();
    FIELDS(GameplayTutorialProcessTester, GameplayTutorialProcess)
};
