// What belongs to the player rather than to one car. The contracts of the car that is being driven are followed here,
// so that nobody has to follow the swap from car to car.
#pragma once
#include "model/player/Car.h"

class Player final : public Object {
public:
    Event<Ref<Contract>> OnActiveContractAdded, OnActiveContractRemoved;
    Event<Ref<Car>, Ref<Car>> OnActiveCarSwapped;  // from, to: either may be none
    const std::vector<Ref<EarnableDefinition>>& EarnedDefinitions() const { return _earnedDefinitions; }
    const Ref<Car>& ActiveCar() const { return _activeCar; }
    const Ref<GarageDefinition>& ActiveGarageDefinition() const { return _activeGarageDefinition; }

    void SetData(const PlayerDto& dto, const std::vector<Owned<Car>>& allCars);

private:
    std::vector<Ref<EarnableDefinition>> _earnedDefinitions;
    Ref<Car> _activeCar;
    Ref<GarageDefinition> _activeGarageDefinition;
    Subscription _contractAdded, _contractRemoved;
};
