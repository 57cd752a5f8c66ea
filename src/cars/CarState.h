// Everything about a car at the end of a physics step.
#pragma once
#include "cars/simulation/RigidbodyState.h"
#include "cars/simulation/SimulatorStates.h"
#include "cars/tricks/TrickState.h"
#include "cars/tricks/TricksState.h"

struct CarState {
    ::CarSimulatorState CarSimulatorState;
    ::RigidbodyState RigidbodyState;
    std::vector<TrickState> TrickStates;  // those that run or have just ended
    CarTricksSimulatorState TricksSimulatorState;

    friend bool operator==(const CarState&, const CarState&) = default;
    FIELDS(CarState, CarSimulatorState, RigidbodyState, TrickStates, TricksSimulatorState)
};

DESCRIBED_IN_SOURCE(CarState);
