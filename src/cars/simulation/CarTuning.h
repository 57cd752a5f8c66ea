// How all cars drive, and what makes each its own: its size, and factors on the shared values.
#pragma once
#include "cars/simulation/CarSensors.h"
#include "cars/simulation/WheelSimulatorConfig.h"

struct CarTuning {
    BodyTuning Body;
    WheelSimulatorConfig FrontWheels, RearWheels;
    float FloorHeight = 0;  // metres above the road at rest
    AirCushionDetectorInfo AirCushionDetector;
    float WheelAndSuspensionLength = 0;
    Percent WheelLeftRightEdgeInset;
    PhysicsMaterial PhysicMaterial;
    LayerSet DrivableSurfaceLayers;
    FIELDS(CarTuning, Body, FrontWheels, RearWheels, FloorHeight, AirCushionDetector, WheelAndSuspensionLength,
           WheelLeftRightEdgeInset, PhysicMaterial, DrivableSurfaceLayers)
};

struct CarTuningFactors {
    float Width = 0, Height = 0, Length = 0, Wheelbase = 0;  // metres
    float Drive = 1;
    float TopSpeed = 1;
    float Brake = 1;
    float SteeringAngle = 1;
    float HighTraction = 1;
    float LowTraction = 1;
    float DriftAssist = 1;
    float Tensor = 1;
    FIELDS(CarTuningFactors, Width, Height, Length, Wheelbase, Drive, TopSpeed, Brake, SteeringAngle, HighTraction,
           LowTraction, DriftAssist, Tensor)
};
