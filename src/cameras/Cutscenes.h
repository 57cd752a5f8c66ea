// Cars that drive for the camera: before a race, and when the player comes to a district for the first time.
//
// A cutscene may stand on any street: it fits itself to the ground and the walls around it.
#pragma once
#include "cameras/CameraTracks.h"
#include "cameras/cutscenes/StreetFitter.h"
#include "cars/CarManager.h"
#include "cars/ICarProvider.h"
#include "foundation/ISceneBuildBakeable.h"

class CutsceneOperation {
public:
    CutsceneOperation(float duration, float startedAt, CancelToken ct)
        : Duration(duration), _startedAt(startedAt), _ct(std::move(ct)) {}

    float Duration;  // seconds
    ::Percent Progress() const;
    bool IsCompleted() const { return Progress().Is100PercentOrMore(); }
    float RemainingTime() const { return Duration * (1 - Progress().Value0To1()); }

private:
    float _startedAt;
    CancelToken _ct;
};

class RaceIntroCutscene final : public Component, public ISceneBuildBakeable {
public:
    using CarProvider = std::shared_ptr<const ICarProvider>;

    Task<> PrePlaySetup(CarProvider playerCarProvider, CarProvider opponentCarProvider, CancelToken ct);
    CutsceneOperation Play(CancelToken ct);
    void Stop();

    void BakeForBuild() override;
    void OnDestroy() override { CtsUtility::CancelDisposeAndNullify(_activePlayCts); }
    FIELDS(RaceIntroCutscene, IntroTracks, OpponentRevealTracks, Camera, PlayerSpawnPosition, OpponentSpawnPosition,
           PlayerDriveTargetPosition, OpponentDriveTargetPosition, DriveTargetSpeed, BrakeForceMultiplier)

private:
    Task<> DoPlay(CancelToken ct);

    std::vector<Ref<CameraTrackBase>> IntroTracks, OpponentRevealTracks;
    Ref<::Camera> Camera;
    Ref<SceneObject> PlayerSpawnPosition, OpponentSpawnPosition;
    Ref<SceneObject> PlayerDriveTargetPosition, OpponentDriveTargetPosition;
    float DriveTargetSpeed = 30;  // km/h
    float BrakeForceMultiplier = 1;

    StreetFitter _fitter;
    CancelOnDisposeCts _activePlayCts;
    CarProvider _playerCarProvider, _opponentCarProvider;
};

class DistrictIntroCutscene final : public Component, public ISceneBuildBakeable {
public:
    // The provider's car stays until Stop.
    Task<> PrePlaySetup(std::shared_ptr<const ICarProvider> carProvider, CancelToken ct);
    CutsceneOperation Play(CancelToken ct);
    void Stop();
    const Ref<SceneObject>& DriveTargetPosition() const { return _driveTargetPosition; }  // where the car is in the end

    void BakeForBuild() override;
    void OnDestroy() override { CtsUtility::CancelDisposeAndNullify(_activePlayCts); }
    FIELDS(DistrictIntroCutscene, CameraTrack, Camera, SpawnPosition, _driveTargetPosition, DriveTargetSpeed,
           FinalHoldTime, BrakeForceMultiplier)

private:
    Task<> DoPlay(CancelToken ct);

    Ref<CameraTrackBase> CameraTrack;
    Ref<::Camera> Camera;
    Ref<SceneObject> SpawnPosition, _driveTargetPosition;
    float DriveTargetSpeed = 30;  // km/h
    float FinalHoldTime = 0;      // seconds
    float BrakeForceMultiplier = 1;

    StreetFitter _fitter;
    CancelOnDisposeCts _activePlayCts;
    std::shared_ptr<const ICarProvider> _carProvider;
};
