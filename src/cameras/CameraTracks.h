// Moves that a camera makes by itself.
#pragma once
#include "engine/core/Task.h"
#include "engine/data/Curve.h"
#include "engine/render/Camera.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/Percent.h"
#include "foundation/Seconds.h"

class CameraTrackBase : public Component {
public:
    Ref<::Camera> Camera;
    FIELDS(CameraTrackBase, Camera)

    virtual void Play() = 0;
    virtual bool IsPlaying() const = 0;
    virtual Percent GetProgress() const = 0;
    virtual float GetDuration() const = 0;  // seconds
    virtual void Stop() = 0;
};

// A flight from one place to another.
class PointToPointCameraTrack final : public CameraTrackBase {
public:
    void Play() override;
    bool IsPlaying() const override { return _playing; }
    Percent GetProgress() const override { return Percent::Between(0, _duration, _playbackTime); }
    float GetDuration() const override { return _duration; }
    void Stop() override;
    void Update() override;

    SceneObject& From() const { return *_from; }
    SceneObject& To() const { return *_to; }
    const Ref<SceneObject>& LookAt() const { return _lookAt; }
    FIELDS_OF_DERIVED(PointToPointCameraTrack, CameraTrackBase, _easingCurve, _cameraFov, _from, _to, _lookAt,
                      _duration, _loop)

private:
    Curve _easingCurve = Curve::Line();  // of the way, over the time
    float _cameraFov = 60;
    Ref<SceneObject> _from, _to;
    Ref<SceneObject> _lookAt;  // none: it turns from one place's rotation to the other's
    float _duration = 1;
    bool _loop = false;

    float _playbackTime = 0;
    bool _playing = false;
};

// An idle camera: all of its tracks, round and round.
class CameraTrackLooper final : public Component {
public:
    void PlayThroughTracks(const CancelToken& ct = {});
    void Stop();

    void OnEnable() override {
        if (_playOnEnable) PlayThroughTracks();
    }
    void OnDestroy() override { _cts.Cancel(); }
    FIELDS(CameraTrackLooper, _playOnEnable, _camera, _tracks)

private:
    Task<> Loop(CancelToken ct);

    bool _playOnEnable = false;
    Ref<Camera> _camera;
    std::vector<Ref<CameraTrackBase>> _tracks;
    bool _playing = false;
    CancelOnDisposeCts _cts;
};

// Goes where the main car of a room stands, and faces as it does.
class AtSpawnPoint final : public Component {
public:
    void Awake() override;
    FIELDS(AtSpawnPoint)
};

// Shows off a car that was just bought. It completes when the picture should begin to fade.
class CarPurchaseCelebrationCamera final : public Component {
public:
    Task<> Play();
    FIELDS(CarPurchaseCelebrationCamera, _durationBeforeFade, _animator)

private:
    Seconds _durationBeforeFade = Seconds::One;
    Ref<CameraTrackBase> _animator;
};
