/*
 * Poses the body and four wheels of a visible car from the simulated state. PosePuppet calculates
 * all poses, lifts them out of the ground and only then applies them; GetPose and SetPose read and
 * replace the same set of poses directly. Around a correction, PrepareForErrorCorrection must run
 * before the simulated car moves and StartErrorCorrection after it; LateUpdate then wears the
 * offset down.
 */
#include "cars/visuals/CarVisualiser.h"

#include "engine/core/Time.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(CarVisualiser);

std::array<WheelVisualiser*, 4> CarVisualiser::Wheels() const {
    return {_frontLeftWheel.Get(), _frontRightWheel.Get(), _rearLeftWheel.Get(), _rearRightWheel.Get()};
}

// Must list the wheels in the same order as Wheels(), since SetPose pairs the two arrays by index.
static std::array<const WheelVisualPose*, 4> WheelsOf(const CarVisualPose& pose) {
    return {&pose.FrontLeftWheel, &pose.FrontRightWheel, &pose.RearLeftWheel, &pose.RearRightWheel};
}

void CarVisualiser::AddPhysicsJobs(CarPhysicsJobRunner& runner) {
    for (auto* wheel : Wheels()) wheel->SchedulePhysicsJobs(runner);
}
void CarVisualiser::RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner) {
    for (auto* wheel : Wheels()) wheel->RetrievePhysicsJobResults(runner);
}

void CarVisualiser::PosePuppet(const CarSimulatorState& state) {
    // A manual pose replaces the whole calculation, the rise onto the ground included.
    if (_poseManually) return SetPose(_overriddenPose);
    _body->CalculatePose(state.Body);
    const auto wheels = Wheels();
    wheels[0]->CalculatePose(state.Body, state.FrontLeftWheel);
    wheels[1]->CalculatePose(state.Body, state.FrontRightWheel);
    wheels[2]->CalculatePose(state.Body, state.RearLeftWheel);
    wheels[3]->CalculatePose(state.Body, state.RearRightWheel);
    RiseOntoGround();
    Apply();
}

void CarVisualiser::RiseOntoGround() {
    constexpr float Swallowed = 0.1f;  // by the tyres
    constexpr float SinkingRate = 5;   // per second, as wheels drop in the air
    // The share of the old rise that survives this step: at 0.02 s it is 1 - 5 * 0.02 = 0.9. The
    // clamp keeps it from going negative in a long step.
    const float kept = 1 - MathUtility::Clamp01(SinkingRate * Time::DeltaTime());
    const auto rise = [&](float& height, WheelVisualiser& left, WheelVisualiser& right) {
        // The deeper wheel decides for its axle. Sunk by 0.25, it lifts both wheels by 0.15 at
        // once; back on flat ground the rise fades to 0.135 in the next step. It never falls below
        // zero.
        height = std::max(height * kept, std::max(left.Sunk(), right.Sunk()) - Swallowed);
        left.RiseBy(height), right.RiseBy(height);
    };
    rise(_frontRise, *_frontLeftWheel, *_frontRightWheel);
    rise(_rearRise, *_rearLeftWheel, *_rearRightWheel);
    const float apart = _frontLeftWheel->Owner().LocalPosition().z - _rearLeftWheel->Owner().LocalPosition().z;
    // The body rises by the mean of both axles and tilts along the line between them. With 0.2 in
    // front, 0 behind and 2.5 apart, that is 0.1 and about -4.6 degrees.
    _body->RiseBy((_frontRise + _rearRise) / 2, glm::degrees(std::atan2(_rearRise - _frontRise, apart)));
}

void CarVisualiser::Apply() {
    _body->ApplyPose();
    for (auto* wheel : Wheels()) wheel->ApplyPose();
}

CarVisualiser::Pose CarVisualiser::GetPose() const {
    const auto wheels = Wheels();
    return {_body->GetPose(), wheels[0]->GetPose(), wheels[1]->GetPose(), wheels[2]->GetPose(), wheels[3]->GetPose()};
}

void CarVisualiser::SetPose(const Pose& pose) {
    _body->SetPose(pose.Body);
    const auto wheels = Wheels();
    const auto poses = WheelsOf(pose);
    for (std::size_t i = 0; i < wheels.size(); ++i) wheels[i]->SetPose(*poses[i]);
    Apply();
}

void CarVisualiser::ResetVisuals() {
    _body->ResetVisuals();
    for (auto* wheel : Wheels()) wheel->ResetVisuals();
    _frontRise = _rearRise = 0;
    VisualisationRoot().SetLocalPose({});
}

void CarVisualiser::PrepareForErrorCorrection() { _preErrorPose = VisualisationRoot().WorldPose(); }
void CarVisualiser::StartErrorCorrection() { VisualisationRoot().SetPose(_preErrorPose); }

void CarVisualiser::LateUpdate() {
    auto& root = VisualisationRoot();
    if (root.LocalPose() == ::Pose{}) return;
    // At 2.5 per second, a frame of 0.02 s removes 5% of what error is left, so the slide starts
    // fast and ends softly. Frames of 0.4 s or more remove all of it.
    const float share = MathUtility::Clamp01(Time::DeltaTime() * _errorCorrectionRate);
    root.SetLocalPose({root.LocalPosition() * (1 - share), glm::slerp(root.LocalRotation(), NoRotation, share)});
}
