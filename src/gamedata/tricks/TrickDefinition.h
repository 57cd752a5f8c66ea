// Something done with a car that scores points, such as a drift. Each kind has rules and numbers of its own.
#pragma once
#include "foundation/LocalizedString.h"
#include "gamedata/GameDatabaseElement.h"

class TrickDefinition : public GameDatabaseElement {
public:
    Ref<LocalizedString> Name;
    FIELDS_OF_DERIVED(TrickDefinition, GameDatabaseElement, Name)
};
