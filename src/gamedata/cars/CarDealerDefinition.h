/*
 * Describes a car dealer as data: its name, the scene it is shown in, the cars it sells and
 * whether it serves the onboarding.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/LocalizedString.h"
#include "gamedata/GameDatabaseElement.h"

class CarDefinition;
class Template;

class CarDealerDefinition : public GameDatabaseElement {
public:
    Ref<LocalizedString> Name;
    AssetReference<Template> Scene;
    std::vector<Ref<CarDefinition>> SoldCars;
    bool OnboardingDealer = false;  // where a new player buys the first car
    FIELDS_OF_DERIVED(CarDealerDefinition, GameDatabaseElement, Name, Scene, SoldCars, OnboardingDealer)
};
