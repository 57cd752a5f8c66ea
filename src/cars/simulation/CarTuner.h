// Gives the simulated parts of a car the values of its model, before any of them wakes.
#pragma once
#include "cars/CarReceivers.h"
#include "cars/simulation/CarTuning.h"

class CarTuner final : public Component, public ICarBuildReceiver {
public:
    void SetCarBuild(const CarBuild& carBuild) override;
    FIELDS(CarTuner)

private:
    void Tune(const DrivingDefinition& all, const CarDrivingDefinition& own);
};
