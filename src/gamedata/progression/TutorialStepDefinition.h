// A lesson that a player gets once.
#pragma once
#include "gamedata/GameDatabaseElement.h"

class TutorialStepDefinition : public GameDatabaseElement {
public:
    bool Skip() const { return false; }  // none is left out for all players
    FIELDS_OF_DERIVED(TutorialStepDefinition, GameDatabaseElement)
};
