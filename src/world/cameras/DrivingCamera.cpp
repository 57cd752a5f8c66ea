#include "world/cameras/DrivingCamera.h"

#include "cars/input/DrivingControls.h"
#include "cars/input/GravityToRoll.h"
#include "cars/visuals/CarCameraOverrides.h"
#include "engine/core/Time.h"
#include "foundation/MathUtility.h"
#include "foundation/SpringUtility.h"
#include "foundation/VectorUtility.h"

REGISTER_TYPE(DrivingCamera);
REGISTER_TYPE(GameplayCamera);

void DrivingCamera::Awake() { _activeSettings = LowSpeedSettings; }

void DrivingCamera::SetCarProvider(std::shared_ptr<const ICarProvider> carProvider) {
    auto& car = carProvider->ActiveCar();
    _carProvider = std::move(carProvider);
    _teleported = car.Teleported.Subscribe([self = Ref(this)] {
        if (self) self->SnapCameraToIdle();
    });
    SnapCameraToIdle();
}

void DrivingCamera::SnapCameraToIdle() {
    _carManager = &_carProvider->ActiveCar();
    _carTransform = &_carManager->Owner();
    _forward = _carTransform->ForwardAxis();
    _activeSettings = LowSpeedSettings;
    _velocity = Vec3{0};
    _donutCamFactor = 0;
    if (const auto* overrides = _carTransform->GetComponent<CarCameraOverrides>();
        overrides && overrides->GameplayCameraAnchor)
        _carTransform = overrides->GameplayCameraAnchor;

    Owner().SetPose(
        {_carTransform->ToWorld(_activeSettings.TrackPositionOffset), LookRotation(_carTransform->ForwardAxis())});
    CameraTransform->SetLocalPose(
        {_activeSettings.CameraLocalPositionOffset, FromEuler({_activeSettings.CameraLocalPitch, 0, 0})});
    Follow(Time::DeltaTime());
}

void DrivingCamera::LateUpdate() {
    if (_carManager && _carTransform) Follow(Time::DeltaTime());
}

DrivingCameraSettings DrivingCamera::TargetSettings(const BodySimulatorState& body) const {
    using Settings = DrivingCameraSettings;
    const float highSpeed = LowToHighSpeedCurve.Evaluate(std::abs(body.Dynamic.Speed));
    const auto straight = Settings::Lerp(LowSpeedSettings, HighSpeedSettings, highSpeed);
    const auto drifting = Settings::Lerp(LowSpeedDriftSettings, HighSpeedDriftSettings, highSpeed);
    auto target = Settings::Lerp(straight, drifting, body.Dynamic.DriftFactor);
    target = Settings::Lerp(target, DonutSettings, _donutCamFactor);
    target = Settings::Lerp(target, AirbornSettings, body.Synced.Grounded ? 0 : 1);
    const float angle = body.Dynamic.DriftAngle;
    target.TrackPositionOffset.x += (angle >= 0 ? 1.0f : -1.0f) * body.Dynamic.DriftFactor * DriftOffsetMax *
                                    MathUtility::Clamp01(std::abs(angle) / AngleForMaxDriftOffset);
    return target;
}

void DrivingCamera::FollowDirection(float speed, float dt) {
    const Vec3 up = Owner().UpAxis();
    const Vec3 travel = VectorUtility::Normalised(_carManager->Rigidbody().Velocity());
    const Vec3 along = VectorUtility::Normalised(travel - up * glm::dot(travel, up));
    const Vec3 nose = _carTransform->ForwardAxis();
    Vec3 followed = nose + (along - nose) * MathUtility::Clamp01(_activeSettings.TransformFwdToVelocityFwdRatio);
    if (FlattenForwardY) followed = VectorUtility::Normalised(VectorUtility::ZeroY(followed));
    const float share = MathUtility::Clamp01(
        MathUtility::InverseLerpUnclamped(SpeedForNoForwardChange, SpeedForFullForwardChange, std::abs(speed)));
    _forward += (followed - _forward) * (1 - std::pow(1 - share, dt / float(Time::FixedStep)));
}

Vec3 DrivingCamera::DipOfLandings(float dt) {
    float dip = 0;
    std::erase_if(_landingKicks, [&](LandingKick& kick) {
        kick.Time += dt;
        return kick.Time > LandingImpactKickOverTime.End();
    });
    for (const auto& kick : _landingKicks) dip += LandingImpactKickOverTime.Evaluate(kick.Time);
    return {0, -dip * LandingImpactKickAmount, 0};
}

Vec3 DrivingCamera::KeepCarInView(Vec3 eye, Vec3 angles) const {
    const Vec3 toCar = _carTransform->Position() - eye;
    if (glm::length(toCar) < 0.01f) return angles;
    const Vec3 aim = ToEuler(LookRotation(toCar));
    const Vec3 look = angles + Vec3{_activeSettings.CameraLocalPitch, 0, 0};
    for (int axis = 0; axis < 2; ++axis) {
        const float away = std::remainder(look[axis] - aim[axis], 360.0f);
        angles[axis] += std::clamp(away, -MaxAngleToCar, MaxAngleToCar) - away;
    }
    return angles;
}

void DrivingCamera::Follow(float dt) {
    _activeSettings.Solo = false;
    const BodySimulatorState body = _carManager->GetCarSimulatorState().Body;
    const bool isSpinning =
        _carManager->GetTrickSimulatorState().DonutTrickSimulatorState.DonutCount() > DonutCountForActivation;
    _donutCamFactor = MathUtility::LerpOverTime(_donutCamFactor, isSpinning ? 1 : 0,
                                                isSpinning ? DonutCamActivationRate : DonutCamDeactivationRate, dt);
    _activeSettings = DrivingCameraSettings::LerpOverTime(_activeSettings, TargetSettings(body), ChangeRate, dt);

    if (!body.Synced.Grounded) {
        _timeAirborne += dt;
    } else {
        if (_timeAirborne > MinAirborneTimeForLandingImpact) _landingKicks.push_back({});
        _timeAirborne = 0;
    }

    FollowDirection(body.Dynamic.Speed, dt);
    const Quat before = Owner().Rotation();
    Quat target = LookRotation(_forward);

    Vec3 place = _carTransform->ToLocal(Owner().Position());
    SpringUtility::Spring(place, _velocity, _activeSettings.TrackPositionOffset, _activeSettings.DampeningRatio,
                          _activeSettings.AngularFrequency, dt);

    if (RemoveRoll) target = LookRotation(target * Forward);
    const float turning = _carManager->Rigidbody().AngularVelocity().y;
    target = target * FromEuler({0, 0, turning * _activeSettings.DutchMultiplier});

    // Each angle goes the short way round at its own rate.
    Vec3 angles = ToEuler(before);
    const Vec3 wanted = ToEuler(target);
    for (int axis = 0; axis < 3; ++axis) {
        float difference = std::fmod(wanted[axis] - angles[axis] + 360, 360.0f);
        if (difference > 180) difference -= 360;
        angles[axis] +=
            difference * MathUtility::Clamp01(MathUtility::GetLerpOverTime(_activeSettings.PerAxisRotSpeed[axis], dt));
    }
    const Vec3 eye = _carTransform->ToWorld(place);
    Owner().SetPose({eye, FromEuler(KeepCarInView(eye, angles))});

    const bool steersByTilting = DrivingControls::MobileControlType() == DrivingControls::MobileControlTypes::Gyro;
    const float roll = steersByTilting ? -GravityToRoll::CurrentRoll * GravityToRoll::MaxAngle() : 0;
    _inputRoll += (roll - _inputRoll) * MathUtility::Clamp01(dt * 50);
    CameraTransform->SetLocalPose({DipOfLandings(dt) + _activeSettings.CameraLocalPositionOffset,
                                   FromEuler({_activeSettings.CameraLocalPitch, 0, _inputRoll})});
    if (Eye) {
        const float wanted = FieldOfViewOverSpeed.Evaluate(std::abs(body.Dynamic.Speed));
        Eye->Lens.FieldOfView = MathUtility::LerpOverTime(Eye->Lens.FieldOfView, wanted, ChangeRate, dt);
    }
}
