#include "cameras/CameraTracks.h"

#include <stdexcept>

#include "app/SpawnPoint.h"
#include "engine/core/Waits.h"
#include "engine/scene/Scenes.h"
#include "foundation/MathUtility.h"
#include "foundation/PosAndRot.h"
#include "foundation/Scopes.h"

REGISTER_TYPE(PointToPointCameraTrack);
REGISTER_TYPE(CameraTrackLooper);
REGISTER_TYPE(AtSpawnPoint);
REGISTER_TYPE(CarPurchaseCelebrationCamera);

// ------------------------------------------------------------------------------------------------------------- flight

void PointToPointCameraTrack::Play() {
    _playing = true;
    _playbackTime = 0;
    Update();
}

void PointToPointCameraTrack::Stop() {
    _playing = false;
    _playbackTime = _duration;
}

void PointToPointCameraTrack::Update() {
    if (!_playing) return;
    _playbackTime += Time::DeltaTime();
    const float way = MathUtility::Clamp01(_easingCurve.Evaluate(GetProgress().Value0To1()));
    Pose pose = PosAndRot::Lerp(*_from, *_to, way);
    if (_lookAt) {
        const Vec3 view = _lookAt->Position() - pose.position;
        pose.rotation = view == Vec3{0} ? NoRotation : LookRotation(view);
    }
    Camera->Lens.FieldOfView = _cameraFov;
    Camera->Owner().SetPose(pose);

    if (!GetProgress().Is100PercentOrMore()) return;
    if (_loop)
        _playbackTime = 0;
    else
        Stop();
}

// --------------------------------------------------------------------------------------------------------------- loop

void CameraTrackLooper::PlayThroughTracks(const CancelToken& ct) {
    if (_playing) throw std::logic_error("CameraTrackLooper: Already playing");
    _playing = true;
    Loop(CtsUtility::CreateLinkedCt(ct, _cts)).Forget();
}

void CameraTrackLooper::Stop() {
    if (!_playing) throw std::logic_error("CameraTrackLooper: Not yet playing");
    _playing = false;
    CtsUtility::CancelDisposeAndNullify(_cts);
}

Task<> CameraTrackLooper::Loop(CancelToken ct) {
    const auto tracks = _tracks;
    const Scope ends([&tracks] {
        for (const auto& track : tracks)
            if (track && track->IsPlaying()) track->Stop();
    });
    while (!ct.stop_requested()) {
        for (const auto& track : tracks) {
            track->Play();
            co_await WaitWhile([track] { return track && track->IsPlaying(); }, ct);
        }
        if (tracks.empty()) co_await WaitUntilCancelled(ct);
    }
}

// -------------------------------------------------------------------------------------------------------- celebration

void AtSpawnPoint::Awake() {
    if (const auto* spot = Scenes::FindFirst<SpawnPoint>()) Owner().SetPose(spot->Owner().WorldPose());
}

Task<> CarPurchaseCelebrationCamera::Play() {
    _animator->Play();
    return Delay(_durationBeforeFade, Clock::Unscaled);
}
