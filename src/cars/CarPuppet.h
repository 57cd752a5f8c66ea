// What shows and sounds a car, as its manager drives it: once in each physics step they get the state of that step.
#pragma once
#include "cars/simulation/CarPhysicsJobRunner.h"
#include "cars/simulation/SimulatorStates.h"

enum class CarLightsState { Off, Normal, Braking, Reversing };
ENUM_NAMES(CarLightsState, Off, Normal, Braking, Reversing)

// How the visible parts of a car stand. All zero is the pose of rest. Angles are degrees.
struct BodyVisualPose {
    bool Nitro = false;
    bool BackfireTriggered = false;  // in this step
    bool Sparks = false;             // of the floor on the ground
    float Pitch = 0;
    float Roll = 0;
    CarLightsState LightsState = CarLightsState::Off;
    FIELDS(BodyVisualPose, Nitro, BackfireTriggered, Sparks, Pitch, Roll, LightsState)
};
struct WheelVisualPose {
    float CamberAngle = 0;
    float InsetOutset = 0;  // sideways from its mount
    float Extension = 0;    // how far it hangs below its mount
    float SteeringAngle = 0;
    float Roll = 0;  // from 0 to 360
    float SmokeIntensity = 0;
    bool EmitSkidMarks = false;
    FIELDS(WheelVisualPose, CamberAngle, InsetOutset, Extension, SteeringAngle, Roll, SmokeIntensity, EmitSkidMarks)
};
struct CarVisualPose {
    BodyVisualPose Body;
    WheelVisualPose FrontLeftWheel, FrontRightWheel, RearLeftWheel, RearRightWheel;
    FIELDS(CarVisualPose, Body, FrontLeftWheel, FrontRightWheel, RearLeftWheel, RearRightWheel)
};

class ICarVisualiser : public ICarPhysicsJobSource {
public:
    virtual void PosePuppet(const CarSimulatorState& state) = 0;
    virtual CarVisualPose GetPose() const = 0;
    virtual void SetPose(const CarVisualPose& pose) = 0;  // shows it at once
    virtual void ResetVisuals() = 0;
    // Around a jump of the simulated car: the visible one stays where it was and slides over.
    virtual void PrepareForErrorCorrection() = 0;
    virtual void StartErrorCorrection() = 0;
};

class ICarSoundSystem {
public:
    virtual ~ICarSoundSystem() = default;
    virtual void UpdateSoundEngine(const CarSimulatorState& state, const CarVisualPose& pose) = 0;
};
