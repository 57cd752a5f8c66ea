// What a player or a car can own.
#pragma once
#include "gamedata/GameDatabaseElement.h"

class Car;
class ContractBlueprintGenerator;

class EarnableDefinition : public GameDatabaseElement {
public:
    FIELDS_OF_DERIVED(EarnableDefinition, GameDatabaseElement)
};

// Cars, districts and garages.
class PlayerEarnableDefinition : public EarnableDefinition {
public:
    FIELDS_OF_DERIVED(PlayerEarnableDefinition, EarnableDefinition)
};

// What a car must own before it can get an item. Only car items count.
struct Prerequisite {
    enum class Conditions { OwnAllOf, OwnAnyOf };
    Conditions Condition = Conditions::OwnAllOf;
    std::vector<Ref<EarnableDefinition>> EarnableDefinitions;

    bool IsMet(const Car& car) const;  // in the player model
    FIELDS(Prerequisite, Condition, EarnableDefinitions)
};
ENUM_NAMES(Prerequisite::Conditions, OwnAllOf, OwnAnyOf)

// Everything that is fitted to a car or painted on it. Each car earns its own.
class CarEarnableDefinition : public EarnableDefinition {
public:
    std::vector<Prerequisite> Prerequisites;
    Ref<::ContractBlueprintGenerator> ContractBlueprintGenerator;  // the contract that earns it
    FIELDS_OF_DERIVED(CarEarnableDefinition, EarnableDefinition, Prerequisites, ContractBlueprintGenerator)
};
