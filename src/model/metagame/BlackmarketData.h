/*
 * Game data that holds the black market's scene as a template reference.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "gamedata/GameDatabaseElement.h"

class Template;

class BlackmarketData : public GameDatabaseElement {
public:
    AssetReference<Template> Scene;
    FIELDS_OF_DERIVED(BlackmarketData, GameDatabaseElement, Scene)
};
