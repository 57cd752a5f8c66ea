// The chase camera. Its rig is sprung to a place behind the car and turns after it a little late, so that a slide shows
// the car's side, but never so late that the car leaves the picture. What that means changes with speed, drifts, donuts
// and jumps. Landings make it dip.
#pragma once
#include "cars/CarManager.h"
#include "cars/ICarProvider.h"
#include "engine/render/Camera.h"
#include "foundation/RangeCurve.h"
#include "world/cameras/DrivingCameraSettings.h"

class DrivingCamera : public Component {
public:
    Ref<SceneObject> CameraTransform;  // the eye, below the rig that holds this component
    bool FlattenForwardY = true;
    float SpeedForNoForwardChange = 2;  // km/h: up to here the camera keeps its direction
    float SpeedForFullForwardChange = 15;
    bool RemoveRoll = true;
    RangeCurve LowToHighSpeedCurve;  // from km/h to the share of the high-speed settings
    float ChangeRate = 4;            // of the settings, per second
    float DonutCountForActivation = 0.75f;
    float DonutCamActivationRate = 1.5f;
    float DonutCamDeactivationRate = 3;
    float LandingImpactKickAmount = 0.35f;
    RangeCurve LandingImpactKickOverTime;  // over seconds; its end ends the dip
    float MinAirborneTimeForLandingImpact = 0.35f;
    DrivingCameraSettings DonutSettings, LowSpeedSettings, HighSpeedSettings, LowSpeedDriftSettings,
        HighSpeedDriftSettings, AirbornSettings;
    Ref<Camera> Eye;
    RangeCurve FieldOfViewOverSpeed;  // degrees over km/h: speed widens the view
    float DriftOffsetMax = 0.8f;      // metres to the side in a slide
    float AngleForMaxDriftOffset = 40;
    float MaxAngleToCar = 17;  // degrees to the side, and up or down, between the way the eye looks and the car
    FIELDS(DrivingCamera, CameraTransform, FlattenForwardY, SpeedForNoForwardChange, SpeedForFullForwardChange,
           RemoveRoll, LowToHighSpeedCurve, ChangeRate, DonutCountForActivation, DonutCamActivationRate,
           DonutCamDeactivationRate, LandingImpactKickAmount, LandingImpactKickOverTime,
           MinAirborneTimeForLandingImpact, DonutSettings, LowSpeedSettings, HighSpeedSettings, LowSpeedDriftSettings,
           HighSpeedDriftSettings, AirbornSettings, Eye, FieldOfViewOverSpeed, DriftOffsetMax, AngleForMaxDriftOffset,
           MaxAngleToCar)

    // It must have an active car.
    void SetCarProvider(std::shared_ptr<const ICarProvider> carProvider);
    void SnapCameraToIdle();  // at rest behind the car, at once

    void Awake() override;
    void LateUpdate() override;

private:
    struct LandingKick {
        float Time = 0;
    };
    void Follow(float dt);
    DrivingCameraSettings TargetSettings(const BodySimulatorState& body) const;
    void FollowDirection(float speed, float dt);
    Vec3 DipOfLandings(float dt);
    Vec3 KeepCarInView(Vec3 eye, Vec3 angles) const;

    std::shared_ptr<const ICarProvider> _carProvider = std::make_shared<EmptyCarProvider>();
    DrivingCameraSettings _activeSettings;
    Vec3 _velocity{0};  // of the spring
    Ref<CarManager> _carManager;
    Ref<SceneObject> _carTransform;
    Vec3 _forward = Forward;
    float _timeAirborne = 0;
    std::vector<LandingKick> _landingKicks;
    float _donutCamFactor = 0;
    float _inputRoll = 0;
    Subscription _teleported;
};

// The rig as driving flows make it.
class GameplayCamera : public Component {
public:
    ::DrivingCamera& DrivingCamera() const { return *_drivingCamera; }
    void SetCarProvider(std::shared_ptr<const ICarProvider> carProvider) {
        _drivingCamera->SetCarProvider(std::move(carProvider));
    }
    FIELDS(GameplayCamera, _drivingCamera)

private:
    Ref<::DrivingCamera> _drivingCamera;
};
