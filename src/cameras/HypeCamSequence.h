// The reel that sells a car: builds of the same model, one after the other, through moving cameras.
#pragma once
#include "cameras/BeautyCameraController.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/Seconds.h"

// One move: a flight that zooms on the way. Its object is active while it shows.
class HypeCamera final : public Component {
public:
    Seconds PlayTime;  // the sequence sets it
    Seconds AdditionalTime;
    Ref<SceneObject> From, To;
    float ZoomFrom = 0, ZoomTo = 0;  // of the camera, along its parent's forward axis
    Ref<SceneObject> CameraParent;
    Ref<::Camera> Camera;
    FIELDS(HypeCamera, PlayTime, AdditionalTime, From, To, ZoomFrom, ZoomTo, CameraParent, Camera)

    void Play();
    void Update() override;

private:
    void Place(float way);
    float _playT = 0;
};

class HypeCamSequence final : public Component {
public:
    std::vector<Ref<HypeCamera>> HypeCameras;  // at least one
    Seconds TimeBetweenCuts;
    float ReturnToOriginalZoomAmount = 1;
    Vec2 LensShift{0};
    FIELDS(HypeCamSequence, HypeCameras, TimeBetweenCuts, ReturnToOriginalZoomAmount, LensShift)

    // At least one build. Afterwards the stock car is shown again, also when the reel has failed. Who cancels it, or
    // begins another one, decides about its car himself.
    Task<> Run(Ref<BeautyCameraController> overridenCamera, std::vector<CarBuild> hypeCarBuilds,
               Ref<CarManager> stockCarInstance, CancelToken ct);
    void CleanUp();
    bool Running() const { return _running; }
    bool Loading() const { return _loading; }  // the cars are not there yet
    float RemainingTimeForCurrentCamera() const { return _remainingTimeForCurrentCameraSeconds; }

    void Awake() override { CleanUp(); }
    void OnDestroy() override { CleanUp(); }

private:
    struct HypeCars;
    Task<> Play(std::vector<CarBuild> builds, Ref<CarManager> stockCar, CancelToken ct);
    Task<> Show(Ref<HypeCamera> camera, CancelToken ct);

    Ref<BeautyCameraController> _activeOverridenCamera;
    CancelOnDisposeCts _activeRun;
    bool _running = false, _loading = false;
    float _remainingTimeForCurrentCameraSeconds = 0;
};
