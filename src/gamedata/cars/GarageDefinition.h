/*
 * Describes a garage that a player can earn: its name, its scene and whether it is the starter
 * one.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/LocalizedString.h"
#include "gamedata/items/EarnableDefinition.h"

class Template;

class GarageDefinition : public PlayerEarnableDefinition {
public:
    bool IsStarterGarage = false;
    Ref<LocalizedString> Name;
    AssetReference<Template> GarageScene;
    FIELDS_OF_DERIVED(GarageDefinition, PlayerEarnableDefinition, IsStarterGarage, Name, GarageScene)
};
