// A source of driver input, or something that changes what the sources before it gave: the player's controls, a
// scripted driver, a flow that holds the brake.
#pragma once
#include "cars/simulation/CarInput.h"

class CarSimulator;

class ICarInputGenerator {
public:
    virtual ~ICarInputGenerator() = default;
    virtual int Priority() const = 0;  // lower ones run earlier
    virtual void OnAttach() {}
    virtual void OnDetach() {}
    virtual CarInput GenerateFrameInput(const CarSimulator& carSimulator, const CarInput& currentFrameInput) = 0;
};
