// Who makes a car or a part.
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/LocalizedString.h"
#include "gamedata/GameDatabaseElement.h"

class Sprite;

class CompanyDefinition : public GameDatabaseElement {
public:
    OptionalLocalizedString Name;
    AssetReference<Sprite> Logo;
    FIELDS_OF_DERIVED(CompanyDefinition, GameDatabaseElement, Name, Logo)
};
