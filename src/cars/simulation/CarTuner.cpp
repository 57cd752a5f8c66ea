/*
 * Finds the driving definition of the built model and writes the shared tuning, scaled by the
 * model's factors, into the sensors, body and wheels. Shared values are copied in whole before a
 * factor is applied, so tuning the same car twice does not multiply the factors. It has to run
 * before CarSensors wakes, because that is when the size goes into the collider.
 */
#include "cars/simulation/CarTuner.h"

#include "cars/simulation/BodySimulator.h"
#include "cars/simulation/WheelSimulator.h"
#include "foundation/D.h"
#include "gamedata/GameDatabase.h"

REGISTER_TYPE(DrivingDefinition);
REGISTER_TYPE(CarSizeDefinition);
REGISTER_TYPE(CarDrivingDefinition);
REGISTER_TYPE(CarTuner);

void CarTuner::SetCarBuild(const CarBuild& carBuild) {
    for (const auto& own : GameDatabase::GetAllElementsNonAlloc<CarDrivingDefinition>())
        if (own->Car == carBuild.CarDefinition && own->Size)
            return Tune(GameDatabase::First<DrivingDefinition>(), *own);
    D::Error("Nothing says how \"{}\" drives. It keeps the values of its template.",
             carBuild.CarDefinition ? carBuild.CarDefinition->GetId() : "");
}

void CarTuner::Tune(const DrivingDefinition& all, const CarDrivingDefinition& own) {
    auto& car = Owner().Root();
    const CarSize& size = own.Size->Metres;
    for (auto* sensors : car.GetAllInChildren<CarSensors>(true)) {
        // The volume begins at the floor, not at the road: a car 1.4 high with a floor at 0.2 gets
        // a volume 1.2 high.
        sensors->_totalColliderSize = {size.Width, size.Height - all.FloorHeight, size.Length};
        sensors->_physicMaterial = all.PhysicMaterial;
        sensors->_airCushionDetector = all.AirCushionDetector;
        // Chosen so that the rays stand at the axles: a wheelbase of 3 and a length of 4 give an
        // inset of 0.25, and CarSensors places the rays at 2 * 0.75 = 1.5 from the middle, half
        // the wheelbase.
        sensors->_wheelDetectors = {all.WheelAndSuspensionLength,
                                    Percent::FromZeroToOne(1 - size.Wheelbase / size.Length),
                                    all.WheelLeftRightEdgeInset};
        sensors->_drivableSurfaceLayerMask = all.DrivableSurfaceLayers;
    }
    for (auto* body : car.GetAllInChildren<BodySimulator>(true)) {
        // Assigns only the BodyTuning part of the simulator; its other members keep their values.
        static_cast<BodyTuning&>(*body) = all.Body;
        body->_driveForce *= own.Drive;
        body->_brakeForce *= own.Brake;
        body->_tensor *= own.Tensor;
        const auto scale = [](RangeCurve& curve, float factor) { curve = RangeCurve(curve.Shape() * factor); };
        scale(body->_maxSpeedOverProgressThroughPrRange, own.TopSpeed);
        scale(body->_driftSteeringAssistForceOverProgressThroughPrRange, own.DriftAssist);
    }
    for (auto* wheel : car.GetAllInChildren<WheelSimulator>(true)) {
        // Relies on both front wheels standing before the rear ones in WheelIdentifier.
        const bool isFront = wheel->Identifier() <= WheelIdentifier::FrontRight;
        wheel->_wheelConfig = isFront ? all.FrontWheels : all.RearWheels;
        wheel->_wheelConfig.SteeringConfig.MaxAngle *= own.SteeringAngle;
        wheel->_wheelConfig.HighTraction *= own.HighTraction;
        wheel->_wheelConfig.LowTraction *= own.LowTraction;
    }
}
