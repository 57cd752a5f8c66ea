#include "cameras/PhotoModeCameraSystem.h"

#include "cars/simulation/CarSensors.h"
#include "cars/visuals/VisibilityManager.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Graphics.h"
#include "engine/input/Devices.h"
#include "engine/physics/Physics.h"
#include "engine/render/RenderPipeline.h"
#include "engine/ui/CanvasRenderer.h"
#include "foundation/VectorUtility.h"
#include "map/PlayerNameOverlaySystem.h"
#include "realtime/ChatHub.h"
#include "shell/UiHelper.h"
#include "store/TrackPresenter.h"
#include "ui/HotKey.h"

REGISTER_TYPE(PhotoModeCameraSystem);

Vec2 PhotoModeCameraSystem::RotationSpeedModifiers::Evaluate(float focus, float steepness) const {
    return glm::mix(MultiplierMinFocus, MultiplierMaxFocus, MathUtility::Clamp01(focus)) *
           glm::mix(MultiplierMinXRotation, MultiplierMaxXRotation, MathUtility::Clamp01(steepness));
}

// Or beside or behind it, where its nose is at a wall.
void PhotoModeCameraSystem::StandBefore(const PosAndRot& car) {
    constexpr float radius = 0.3f;
    const Vec3 ahead = VectorUtility::Normalised(car.Rotation * Forward * Vec3{1, 0, 1}), middle = car.Position + Up;
    const auto& eye = *_beautyCamera->DrivenTransform;
    const auto standAt = [&](float turn) {
        _rig->SetPose({car.Position, LookRotation(ahead) * FromEuler({0, turn, 0})});
        const Vec3 way = eye.Position() - middle;
        const auto wall = Physics::SphereCast(middle, radius, VectorUtility::Normalised(way), glm::length(way),
                                              MaskOf(Layer::Drivable, Layer::Wall));
        return wall ? wall.distance : INFINITY;
    };
    float best = 0, room = 0;
    for (const float turn : {0.0f, 62.0f, 180.0f, 242.0f, 120.0f, 300.0f}) {
        const float found = standAt(turn);
        if (found > room) best = turn, room = found;
    }
    standAt(best);
}

void PhotoModeCameraSystem::Awake() {
    const auto bind = [](InputAction& action, const char* more, const char* less) {
        action.AddComposite("1DAxis").With("Positive", more).With("Negative", less);
    };
    bind(_moveAside, "<Keyboard>/d", "<Keyboard>/a");
    bind(_moveAside, "<Gamepad>/rightShoulder", "<Gamepad>/leftShoulder");  // the left stick leads the focus
    bind(_moveAhead, "<Keyboard>/w", "<Keyboard>/s");
    bind(_moveAhead, "<Gamepad>/rightTrigger", "<Gamepad>/leftTrigger");
    _lookAside.AddBinding("<Gamepad>/rightStick/x");
    _lookUp.AddBinding("<Gamepad>/rightStick/y");
}

void PhotoModeCameraSystem::Start() {
    _captureOverrideVolume->SetEnabled(false);
    const auto& eye = _beautyCamera->DrivenTransform;
    _currentPosition = _targetPosition = eye->Position();
    _currentRotation = _targetRotation = eye->Rotation();
    _focusLengthController->SetFocusLength(InitialFraming.FocalLength);
    _tiltController->SetTilt(InitialFraming.Tilt);
    _lensShiftController->SetLensShift(InitialFraming.LensShift);
    _introOffsetDistance = IntroOffsetDistance;
    _introOffsetDistanceTarget = 0;
    _hiddenModeIntroOutro.InitToState(false);
    _photoModeToDirectorMode.InitToState(false);
    _heightLockedIntroOutro.InitToState(_lockHeight);
    HookButtons();
    _keyframeController->Setup(_photoModeSequence, *this);
    SwitchObjects();
    ShowNames(false);
    _disableGhostingScope = VisibilityManager::DisableGhostingScope();
    _padFliesScope = HotKey::WithoutPadKeys();
}

void PhotoModeCameraSystem::HookButtons() {
    const auto changes = [this](const Ref<QvrButton>& button, Modes mode, std::function<void()> first = {}) {
        button->OnClick().Add([this, mode, first] {
            if (first) first();
            ChangeMode(mode);
        });
    };
    changes(_hiddenModeEnter, Modes::Hidden);
    _hiddenModeExit->OnClick().Add(
        [this] { ChangeMode(_photoModeToDirectorMode.Showing() ? Modes::Director : Modes::Photo); });
    changes(_directorModeButton, Modes::Director);
    changes(_photoModeButton, Modes::Photo);
    changes(_playSequenceButton, Modes::Playback, [this] { PlayBackSequence(); });
    changes(_stopSequenceButton, Modes::Director, [this] { StopSequencePlayback(); });
    _lockHeightButton->OnClick().Add([this] {
        _lockHeight = !_lockHeight;
        LockHeight();
    });
    _nameVisibilityToggle->OnClick().Add([this] { ShowNames(!_namesAreVisible); });
}

void PhotoModeCameraSystem::ShowNames(bool visible) {
    _namesAreVisible = visible;
    _nameVisibilityScope = {};
    _nameVisibilityScope = PlayerNameOverlaySystem::Instance().SetVisibleFlagsScope(
        visible ? PlayerNameOverlayType::All : PlayerNameOverlayType::None);
    _nameVisibilityToggle->SetLocalizedString((visible ? _namesVisible : _namesHidden).Get());
}

// --------------------------------------------------------------------------------------------------------------- modes

void PhotoModeCameraSystem::ChangeMode(Modes newMode) {
    if (_mode == Modes::Playback && newMode == Modes::Director)
        _playBackToDirector->Play();
    else if (newMode == Modes::Photo || newMode == Modes::Director)
        _photoModeToDirectorMode.SetState(newMode == Modes::Director);
    _mode = newMode;
    _suppressTrackPresenterScope = {};
    _chatBubbleHideScope = {};
    if (_mode == Modes::Hidden || _mode == Modes::Playback) {
        _suppressTrackPresenterScope = TrackPresenter::SuppressScope();
        _chatBubbleHideScope = ChatHub::HideBubbleScope();
    }
    SwitchObjects();
}

void PhotoModeCameraSystem::GoBack() {
    const auto& way = _mode == Modes::Playback   ? _stopSequenceButton
                      : _mode == Modes::Hidden   ? _hiddenModeExit
                      : _mode == Modes::Director ? _photoModeButton
                                                 : _backButton;
    way->OnClick()();
}

Task<bool> PhotoModeCameraSystem::MayLeave(CancelToken ct) const {
    if (!_photoModeSequence->HasPlaces()) co_return true;
    co_return co_await UiHelper::RequestConfirmation({.Body = TextOf(_filmWarning), .Ok = TextOf(_leaveFilm)},
                                                     UiHelper::Safe::Cancel, std::move(ct));
}

void PhotoModeCameraSystem::SwitchObjects() const {
    const auto set = [](const Objects& objects, bool isActive) {
        for (const auto& object : objects) object->SetActive(isActive);
    };
    set(_enableInPlaySequenceMode, _mode == Modes::Playback);
    set(_disableInPlaySequenceMode, _mode != Modes::Playback);
    set(_enableInDirectorMode, _mode == Modes::Director);
    set(_disableInDirectorMode, _mode != Modes::Director);
}

// -------------------------------------------------------------------------------------------------------------- flight

void PhotoModeCameraSystem::Update() {
    _hiddenModeIntroOutro.SetState(_mode == Modes::Hidden);
    _heightLockedIntroOutro.SetState(_lockHeight);
    FindFloor();
    if (_playingBackSequence)
        TickPlayBackUpdateLoop();
    else
        TickInteractableUpdateLoop();
    _overlayUiCamera->Lens = _beautyCamera->DrivenCamera->Lens;
}

void PhotoModeCameraSystem::FindFloor() {
    LayerMask layers = 0;
    for (const auto layer : _groundLayers) layers |= MaskOf(layer);
    if (const auto floor = Physics::Raycast(_currentPosition + Up * 2.5f, -Up, 100, layers))
        _floorPosition = floor.point;
}

void PhotoModeCameraSystem::StayAboveFloor(Vec3& place) const {
    constexpr float lowest = 0.15f, aboveHead = 1;
    if (_floorPosition.y > _currentPosition.y + aboveHead) return;  // a bridge
    place.y = std::max(place.y, _floorPosition.y + lowest);
}

void PhotoModeCameraSystem::LockHeight() { _lockedFloorHeight = std::max(0.0f, _currentPosition.y - _floorPosition.y); }

CameraFraming PhotoModeCameraSystem::Framing() const {
    return {_lensShiftController->LensShift(), _focusLengthController->FocusLength(), _tiltController->Tilt()};
}

void PhotoModeCameraSystem::Move(Vec3 way) {
    constexpr float radius = 0.3f;
    constexpr int mostInACorner = 3;
    way = _currentRotation * way;
    for (int i = 0; i < mostInACorner && way != Vec3{0}; ++i)
        if (const auto wall = Physics::SphereCast(_targetPosition, radius, VectorUtility::Normalised(way),
                                                  glm::length(way), _wallLayers.Mask))
            way -= wall.normal * std::min(glm::dot(way, wall.normal), 0.0f);
    _targetPosition += way;
}

void PhotoModeCameraSystem::Turn(Vec2 degrees) {
    _targetRotation = _targetRotation * FromEuler({-degrees.y, degrees.x, 0});
}

void PhotoModeCameraSystem::LevelTarget() {
    const Vec3 angles = ToEuler(_targetRotation);
    _targetRotation =
        FromEuler({std::clamp(std::remainder(angles.x, 360.0f), -XRotationRange, XRotationRange), angles.y, 0});
}

void PhotoModeCameraSystem::TickInteractableUpdateLoop() {
    const float dt = Time::DeltaTime(), smoothDt = Time::SmoothDeltaTime();
    const float steepness = std::remainder(ToEuler(_currentRotation).x, 360.0f) / XRotationRange;
    const Vec2 look = dt * _rotationSpeedModifiers.Evaluate(_focusLengthController->FocusLengthPercent().Value0To1(),
                                                            steepness * steepness);
    if (_heightInput->IsEngaged()) _lockHeight = false;

    const Vec2 stick = _translationJoystick->GetJoystickInput() + Vec2(_moveAside.Value(), _moveAhead.Value());
    Move(Vec3(stick.x, _heightInput->InputValue(), stick.y) * MoveSpeed * dt);
    Turn((_rotationJoystick->GetJoystickInput() + Vec2(_lookAside.Value(), _lookUp.Value())) * RotationSpeed * look);
    const auto drag = [](const UiDragEventGenerator& zone) {
        return zone.IsDragging() ? (zone.GetScreenPosition() - zone.GetScreenStartPosition()) / Devices::DotsPerInch()
                                 : Vec2{0};
    };
    const Vec2 way = drag(*_hiddenModeTranslationDragZone);
    Move(Vec3(way.x, 0, way.y) * HiddenModeMoveSpeed * dt);
    Turn(drag(*_hiddenModeRotationDragZone) * HiddenModeRotationSpeed * look);
    if (_lockHeight) _targetPosition.y = _floorPosition.y + _lockedFloorHeight;

    const Vec3 ahead = _currentRotation * Forward;
    StayAboveFloor(_targetPosition);
    _currentPosition = glm::mix(_currentPosition, _targetPosition, MathUtility::GetLerpOverTime(XyMoveRate, smoothDt));
    StayAboveFloor(_currentPosition);
    LevelTarget();
    _currentRotation =
        glm::slerp(_currentRotation, _targetRotation, MathUtility::GetLerpOverTime(RotationChangeRate, smoothDt));
    _introOffsetDistance = MathUtility::LerpOverTime(_introOffsetDistance, _introOffsetDistanceTarget,
                                                     IntroOffsetDecayRate, Time::UnscaledDeltaTime());
    Vec3 eye = _currentPosition - ahead * _introOffsetDistance;
    StayAboveFloor(eye);
    _beautyCamera->Apply({eye, _currentRotation}, Framing());
}

// ------------------------------------------------------------------------------------------------------------ sequence

CameraLocationKeyframe PhotoModeCameraSystem::CreateLocationKeyframe() const {
    return {{_currentPosition, _currentRotation}, Framing()};
}

void PhotoModeCameraSystem::ApplyCameraLocationKeyframe(const CameraLocationKeyframe& keyframe) {
    _currentPosition = _targetPosition = keyframe.PosAndRot.Position;
    _currentRotation = _targetRotation = keyframe.PosAndRot.Rotation;
    _lensShiftController->SetLensShift(keyframe.Framing.LensShift);
    _focusLengthController->SetFocusLength(keyframe.Framing.FocalLength);
    _tiltController->SetTilt(keyframe.Framing.Tilt);
    if (_lockHeight) LockHeight();
    _beautyCamera->Apply(keyframe.PosAndRot, Framing());
}

void PhotoModeCameraSystem::PlayBackSequence() {
    _currentPlaybackTracks = CameraTrack::Bake(*_photoModeSequence, _minTrackDistance);
    _currentPlaybackPosition = 0;
    _currentPlaybackTrackIndex = 0;
    _playingBackSequence = true;
    _playbackFirstFrameInit = false;
    _smoothDampState = {};
}

void PhotoModeCameraSystem::TickPlayBackUpdateLoop() {
    if (_currentPlaybackTracks.empty()) return;
    const float dt = Time::DeltaTime() * _photoModeSequence->PlaySpeed;
    _currentPlaybackPosition += dt * BasePlaybackSpeed;
    const auto target = _currentPlaybackTracks[_currentPlaybackTrackIndex].Evaluate(_currentPlaybackPosition,
                                                                                    _photoModeSequence->EasingMode);
    if (std::exchange(_playbackFirstFrameInit, true))
        _currentPlaybackKeyframe = CameraLocationKeyframe::SmoothDamp(_currentPlaybackKeyframe, target.At,
                                                                      PlaybackSmoothing, _smoothDampState, dt);
    else
        _currentPlaybackKeyframe = target.At;
    ApplyCameraLocationKeyframe(_currentPlaybackKeyframe);
    if (!target.IsFinished) return;
    _smoothDampState = {};
    _playbackFirstFrameInit = false;
    _currentPlaybackPosition = 0;
    _currentPlaybackTrackIndex = (_currentPlaybackTrackIndex + 1) % _currentPlaybackTracks.size();
}

// ------------------------------------------------------------------------------------------------------------- picture

bool PhotoModeCameraSystem::IsCarInFrame(const CarManager& car) const {
    const auto& sensors = *car.Owner().GetInChildren<CarSensors>(true);
    const auto box = sensors.GetBoxColliderOffsetAndSize();
    Bounds seen;
    for (int corner = 0; corner < 8; ++corner) {
        const Vec3 side(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1);
        const Vec3 place =
            _beautyCamera->DrivenCamera->WorldToViewport(sensors.Owner().ToWorld(box.Offset + box.Size * side * 0.5f));
        if (place.z >= 0) seen.Add(place);
    }
    return !seen.IsEmpty() && seen.max.x > 0.25f && seen.max.y > 0.25f && seen.min.x < 0.75f && seen.min.y < 0.75f;
}

// What the eye sees, with the name tags on it.
static Owned<Texture> TakePicture(Camera& eye, RenderTexture& target) {
    eye.Target = &target;
    RenderPipeline::Draw(eye);
    eye.Target = nullptr;
    CanvasRenderer::DrawInto(PlayerNameOverlaySystem::Instance().Canvas(), target);
    const IVec2 size(target.Width(), target.Height());
    auto picture = MakeOwned<Texture>(TextureShape{.width = size.x, .height = size.y, .format = TextureFormat::Rgb8});
    Graphics::SetActiveTarget(&target);
    Graphics::ReadPixels({0, 0}, size, *picture);
    Graphics::SetActiveTarget(nullptr);
    picture->Apply();
    return picture;
}

Task<Owned<Texture>> PhotoModeCameraSystem::CaptureIntoTexture(glm::ivec2 resolution, CancelToken ct) {
    const auto target = MakeOwned<RenderTexture>(resolution.x, resolution.y);
    _captureAnimation->Play();
    // For a frame the tags stand where they belong in the picture, whatever shape the screen has.
    _overlayUiCamera->Target = target.get();
    const auto tags = PlayerNameOverlaySystem::Instance().SetOverlayCameraScope(*_overlayUiCamera);
    co_await NextFrame(ct);
    const RuntimeEnableComponentScope look(*_captureOverrideVolume);
    auto picture = TakePicture(*_beautyCamera->DrivenCamera, *target);
    co_await Delay(_waitAfterCapture, Clock::Scaled, ct);
    co_return picture;
}
