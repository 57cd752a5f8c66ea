// Gives the simulated parts of a car the values of its model.
#pragma once
#include "cars/simulation/CarTuning.h"

class CarTuner {
public:
    static void Apply(SceneObject& car, const CarTuning& tuning, const CarTuningFactors& factors);
};
