// How all cars drive, and what makes each its own.
#pragma once
#include "cars/simulation/CarSensors.h"
#include "cars/simulation/WheelSimulatorConfig.h"
#include "gamedata/cars/CarDefinition.h"

// One for the whole game.
class DrivingDefinition : public GameDatabaseElement {
public:
    BodyTuning Body;
    WheelSimulatorConfig FrontWheels, RearWheels;
    float FloorHeight = 0;  // metres above the road at rest
    AirCushionDetectorInfo AirCushionDetector;
    float WheelAndSuspensionLength = 0;
    Percent WheelLeftRightEdgeInset;
    PhysicsMaterial PhysicMaterial;
    LayerSet DrivableSurfaceLayers;
    FIELDS_OF_DERIVED(DrivingDefinition, GameDatabaseElement, Body, FrontWheels, RearWheels, FloorHeight,
                      AirCushionDetector, WheelAndSuspensionLength, WheelLeftRightEdgeInset, PhysicMaterial,
                      DrivableSurfaceLayers)
};

struct CarSize {
    float Width = 0, Height = 0, Length = 0, Wheelbase = 0;
    FIELDS(CarSize, Width, Height, Length, Wheelbase)
};

// Both the drawing of a car and its driving begin with it.
class CarSizeDefinition : public GameDatabaseElement {
public:
    CarSize Metres;
    FIELDS_OF_DERIVED(CarSizeDefinition, GameDatabaseElement, Metres)
};

// Factors on the values that all cars share.
class CarDrivingDefinition : public GameDatabaseElement {
public:
    Ref<CarDefinition> Car;
    Ref<CarSizeDefinition> Size;
    float Drive = 1;
    float TopSpeed = 1;
    float Brake = 1;
    float SteeringAngle = 1;
    float HighTraction = 1;
    float LowTraction = 1;
    float DriftAssist = 1;
    float Tensor = 1;
    FIELDS_OF_DERIVED(CarDrivingDefinition, GameDatabaseElement, Car, Size, Drive, TopSpeed, Brake, SteeringAngle,
                      HighTraction, LowTraction, DriftAssist, Tensor)
};
