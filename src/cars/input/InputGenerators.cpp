#include "cars/input/InputGenerators.h"

#include "cars/WhatCarsAsk.h"
#include "cars/simulation/CarSimulator.h"
#include "foundation/VectorUtility.h"

CarInput DriveForwardToTargetInputGenerator::GenerateFrameInput(const CarSimulator& carSimulator, const CarInput&) {
    const Vec3 position = carSimulator.Owner().Position();
    _comingToStop |=
        VectorUtility::DistanceTo(VectorUtility::ZeroY(position), VectorUtility::ZeroY(TargetPosition)) < 1;
    CarInput input;
    if (_comingToStop)
        input.Brake = SmoothInput::FromBool(true);
    else
        input.Acceleration = SmoothInput::FromBool(carSimulator.Body().GetState().Dynamic.Speed < DesiredSpeed);
    return input;
}

CarInput ForceBrakeInputGenerator::Brake(CarInput input) {
    input.Acceleration = input.Reverse = {};
    input.Brake = SmoothInput::FromBool(true);
    input.Handbrake = false;
    return input;
}

CarInput ForceTurnInputGenerator::GenerateFrameInput(const CarSimulator&, const CarInput& currentFrameInput) {
    CarInput input = currentFrameInput;
    input.Left = SmoothInput::FromPercent(Percent::FromZeroToOne(0.5f));
    input.Right = {};
    return input;
}

static CarInput BrakeIf(const std::function<bool()>& isOpen, const CarInput& input) {
    return isOpen && isOpen() ? ForceBrakeInputGenerator::Brake(input) : input;
}
CarInput BrakeOnChatHubOpenInputGenerator::GenerateFrameInput(const CarSimulator&, const CarInput& currentFrameInput) {
    return BrakeIf(WhatCarsAsk::All().IsChatHubOpen, currentFrameInput);
}
CarInput BrakeOnWorldMapOpenInputGenerator::GenerateFrameInput(const CarSimulator&, const CarInput& currentFrameInput) {
    return BrakeIf(WhatCarsAsk::All().IsWorldMapOpen, currentFrameInput);
}
