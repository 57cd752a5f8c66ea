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

// For authors: what the name of an item's file says of it, "Mod_hestrel_VentedBonnet".
class ItemFileName {
public:
    static std::string NameIn(std::string_view fileName);                // "Vented Bonnet"
    static Ref<CompanyDefinition> CompanyIn(std::string_view fileName);  // none where nobody is called so
};
