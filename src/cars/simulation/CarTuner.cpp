#include "cars/simulation/CarTuner.h"

#include "cars/simulation/BodySimulator.h"
#include "cars/simulation/WheelSimulator.h"

void CarTuner::Apply(SceneObject& car, const CarTuning& tuning, const CarTuningFactors& factors) {
    for (auto* sensors : car.GetAllInChildren<CarSensors>(true)) {
        sensors->_totalColliderSize = {factors.Width, factors.Height - tuning.FloorHeight, factors.Length};
        sensors->_physicMaterial = tuning.PhysicMaterial;
        sensors->_airCushionDetector = tuning.AirCushionDetector;
        sensors->_wheelDetectors = {tuning.WheelAndSuspensionLength,
                                    Percent::FromZeroToOne(1 - factors.Wheelbase / factors.Length),
                                    tuning.WheelLeftRightEdgeInset};
        sensors->_drivableSurfaceLayerMask = tuning.DrivableSurfaceLayers;
    }
    for (auto* body : car.GetAllInChildren<BodySimulator>(true)) {
        static_cast<BodyTuning&>(*body) = tuning.Body;
        body->_driveForce *= factors.Drive;
        body->_brakeForce *= factors.Brake;
        body->_tensor *= factors.Tensor;
        const auto scale = [](RangeCurve& curve, float factor) { curve = RangeCurve(curve.Shape() * factor); };
        scale(body->_maxSpeedOverProgressThroughPrRange, factors.TopSpeed);
        scale(body->_driftSteeringAssistForceOverProgressThroughPrRange, factors.DriftAssist);
    }
    for (auto* wheel : car.GetAllInChildren<WheelSimulator>(true)) {
        const bool isFront = wheel->Identifier() <= WheelIdentifier::FrontRight;
        wheel->_wheelConfig = isFront ? tuning.FrontWheels : tuning.RearWheels;
        wheel->_wheelConfig.SteeringConfig.MaxAngle *= factors.SteeringAngle;
        wheel->_wheelConfig.HighTraction *= factors.HighTraction;
        wheel->_wheelConfig.LowTraction *= factors.LowTraction;
    }
}
