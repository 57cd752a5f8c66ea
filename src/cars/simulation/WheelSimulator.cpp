#include "cars/simulation/WheelSimulator.h"

#include "cars/events/BodyEvents.h"
#include "engine/core/Time.h"
#include "foundation/VectorUtility.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/carbuild/CarBuild.h"

void WheelSimulator::SetCarBuild(const CarBuild& carBuild) {
    _activeSuspensionDefinition = carBuild.Stance.SuspensionDefinition;
}

const SpringInfo& WheelSimulator::Spring() const {
    return _wheelConfig.SpringInfo.GetValue(_activeSuspensionDefinition, *_suspensionTypes);
}

REGISTER_TYPE(WheelSimulator);

void WheelSimulator::Awake() {
    _suspensionTypes = &GameDatabase::First<SuspensionTypes>();
    ResetState();
    Owner().SetLocalPose({});
    Owner().SetLocalScale(Vec3{1});
}

void WheelSimulator::ResetState() {
    _activeSimulatorState = {};
    _activeSimulatorState.Synced.Grounded = true;
}

// --------------------------------------------------------------------------------------------------- rays and events

void WheelSimulator::SchedulePhysicsJobs(CarPhysicsJobRunner& runner) {
    const Pose pose{_rigidbody->Position(), _rigidbody->Rotation()};
    const Vec3 up = pose.rotation * Up;
    const auto detector = _sensors->GetWheelDetectorOriginAndLength(_identifier);
    _groundHitCommand = {pose * detector.Origin + up * RaycastYBuffer, -up,
                         detector.AirCushionBufferLength + detector.Length + RaycastYBuffer,
                         _sensors->DrivableSurfaceLayerMask()};
    _groundHitJob = runner.AddRaycastJob(_groundHitCommand);
}

void WheelSimulator::RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner) {
    _groundHitJobResult = runner.GetJobResult(_groundHitJob);
}

CarEventSourceId WheelSimulator::GetCarEventSourceId() const {
    if (_identifier < WheelIdentifier::FrontLeft || _identifier > WheelIdentifier::RearRight)
        throw std::out_of_range("_identifier");
    return CarEventSourceId(int(_identifier) + 1);
}

void WheelSimulator::GenerateCarEvents(ICarEventRaiser& raiser) {
    const bool isGrounded = bool(_groundHitJobResult);
    if (isGrounded != _activeSimulatorState.Synced.Grounded) raiser.Raise<WheelGroundedChangeEvent>(*this, isGrounded);
}

void WheelSimulator::ProcessCarEvent(const CarEvent* carEvent) {
    if (const auto* change = dynamic_cast<const WheelGroundedChangeEvent*>(carEvent))
        _activeSimulatorState.Synced.Grounded = change->IsGrounded;
}

// ------------------------------------------------------------------------------------------------- state and forces

void WheelSimulator::UpdateDynamicState(const BodySimulatorState& body, float steered) {
    auto& dynamic = _activeSimulatorState.Dynamic;
    dynamic.Slip = std::max(body.Dynamic.DriftFactor, body.Dynamic.LandingFactor);
    // A gripping tyre would turn the speed along a wall into a push against it, again and again until the car stands.
    if (body.Dynamic.TimeSinceCollision < _wheelConfig.TimeOfSlipAfterCollision)
        dynamic.Slip = std::max(
            dynamic.Slip, _wheelConfig.SlipOverDriftAngleAfterCollision.Evaluate(std::abs(body.Dynamic.DriftAngle)));

    const auto& steering = _wheelConfig.SteeringConfig;
    const float brake = body.Dynamic.Input.Brake.Activation().Value0To1();
    dynamic.SteeringFactor = !_wheelConfig.Steering
                                 ? 0
                                 : steered * (1 + (steering.SteeringMultiplierWhileBraking - 1) * brake) *
                                       (1 - body.Dynamic.LandingFactor * steering.MaxLandingSteeringLoss) *
                                       steering.SteeringAngleMultiplierOverSpeed.Evaluate(std::abs(body.Dynamic.Speed));

    if (_groundHitJobResult) {
        const auto detector = _sensors->GetWheelDetectorOriginAndLength(_identifier);
        const float beyondCushion = _groundHitJobResult.distance - (detector.AirCushionBufferLength + RaycastYBuffer);
        dynamic.Compression = std::pow(1 - MathUtility::Clamp01(beyondCushion / detector.Length), Spring().CurvePow);
        dynamic.GroundContactPosition = _groundHitJobResult.point;
        dynamic.GroundContactNormal = _groundHitJobResult.normal;
    } else {
        dynamic.Compression = MathUtility::MoveTowards(dynamic.Compression, 0, Time::DeltaTime());
        dynamic.GroundContactPosition =
            _groundHitCommand.origin + _groundHitCommand.direction * _groundHitCommand.length;
        dynamic.GroundContactNormal = _rigidbody->Rotation() * Up;
    }
}

void WheelSimulator::Simulate(const BodySimulatorState& body, const WheelStates& wheels) {
    if (body.Synced.Sleeping || !body.Synced.Grounded) return;
    const auto& own = wheels[std::size_t(_identifier)].Dynamic;
    const auto& input = body.Dynamic.Input;
    const float speed = std::abs(body.Dynamic.Speed);

    const Quat rotation = _rigidbody->Rotation();
    const Vec3 up = rotation * Up;
    const float steeringAngle = _wheelConfig.Steering ? _wheelConfig.SteeringConfig.MaxAngle * own.SteeringFactor : 0;
    const Vec3 side = rotation * (FromEuler({0, steeringAngle, 0}) * Right);
    const Vec3 velocity = _rigidbody->VelocityAt(own.GroundContactPosition);

    const float traction =
        MathUtility::Lerp(MathUtility::Lerp(_wheelConfig.HighTraction, _wheelConfig.LowTraction, own.Slip),
                          _wheelConfig.ReverseTraction, input.Reverse.Activation().Value0To1()) *
        _wheelConfig.FrictionMultiplierOverSpeed.Evaluate(speed);

    const auto& spring = Spring();
    const float damping =
        std::clamp(spring.Dampening * glm::dot(velocity, up), -2 * spring.Stiffness, 2 * spring.Stiffness);
    const float push = spring.Stiffness * own.Compression - damping;
    const float roll =
        own.Compression - WheelStateUtility::GetOppositeWheelState(_identifier, wheels).Dynamic.Compression;

    Vec3 force = side * (-glm::dot(velocity, side) * traction) + up * (push - roll * _wheelConfig.AntiRollForce);
    force *= float(WheelStateUtility::GetGroundedWheelCount(wheels)) / 4;
    if (!input.IsAccelerating() && !input.IsReversing())
        force -= VectorUtility::Normalised(velocity) * _wheelConfig.RollingResistance *
                 (1 - MathUtility::Clamp01(speed / _wheelConfig.RollingResistanceFalloffSpeed));
    _rigidbody->AddForceAt(force, own.GroundContactPosition, ForceMode::Acceleration);
}
