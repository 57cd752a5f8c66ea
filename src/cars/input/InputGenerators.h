// Drivers other than the player, and flows that hold a car. Those with a higher priority change what came before them.
#pragma once
#include "cars/input/ICarInputGenerator.h"
#include "engine/math/Math.h"

// Drives straight on until it is close to a point, then stops for good. What else the car was told does not count.
class DriveForwardToTargetInputGenerator final : public ICarInputGenerator {
public:
    float DesiredSpeed = 0;  // km/h
    Vec3 TargetPosition{0};
    bool IsAtDestination() const { return _comingToStop; }

    int Priority() const override { return 50; }
    CarInput GenerateFrameInput(const CarSimulator& carSimulator, const CarInput& currentFrameInput) override;

private:
    bool _comingToStop = false;
};

// Full brake. Steering and nitro stay with the player.
class ForceBrakeInputGenerator final : public ICarInputGenerator {
public:
    int Priority() const override { return 100; }
    CarInput GenerateFrameInput(const CarSimulator& carSimulator, const CarInput& currentFrameInput) override {
        return Brake(currentFrameInput);
    }
    static CarInput Brake(CarInput input);
};

// Shows the wheels of a car on display.
class ForceTurnInputGenerator final : public ICarInputGenerator {
public:
    int Priority() const override { return 100; }
    CarInput GenerateFrameInput(const CarSimulator& carSimulator, const CarInput& currentFrameInput) override;
};

// Brakes while something lies over the game.
class BrakeOnChatHubOpenInputGenerator final : public ICarInputGenerator {
public:
    int Priority() const override { return 100; }
    CarInput GenerateFrameInput(const CarSimulator& carSimulator, const CarInput& currentFrameInput) override;
};
class BrakeOnWorldMapOpenInputGenerator final : public ICarInputGenerator {
public:
    int Priority() const override { return 100; }
    CarInput GenerateFrameInput(const CarSimulator& carSimulator, const CarInput& currentFrameInput) override;
};
