// The camera in the player's hands: it flies, turns, zooms and tilts, focuses, plays a sequence of places, and takes
// the picture. Whoever lets the player take photos shows it and listens to its buttons.
#pragma once
#include "cameras/photo/FramingControls.h"
#include "cameras/photo/KeyframeTimeline.h"
#include "cars/CarManager.h"
#include "engine/graphics/Texture.h"
#include "engine/input/InputAction.h"
#include "engine/render/Volume.h"
#include "engine/scene/LayerSet.h"
#include "foundation/Scopes.h"
#include "foundation/Seconds.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/QvrButton.h"
#include "ui/UiJoystick.h"
#include "world/cameras/BeautyCamera.h"

class PhotoModeCameraSystem final : public Component, public IKeyframeCamera {
public:
    enum class Modes { Photo, Hidden, Director, Playback };

    // How fast one looks around, sideways and up, from the shortest to the longest lens and from level to steep.
    struct RotationSpeedModifiers {
        Vec2 MultiplierMinFocus{1}, MultiplierMaxFocus{1}, MultiplierMinXRotation{1}, MultiplierMaxXRotation{1};
        FIELDS(RotationSpeedModifiers, MultiplierMinFocus, MultiplierMaxFocus, MultiplierMinXRotation,
               MultiplierMaxXRotation)
        Vec2 Evaluate(float focus, float steepness) const;
    };

    Event<>& OnCaptureClick() const { return _captureButton->OnClick(); }
    Event<>& OnBackClick() const { return _backButton->OnClick(); }
    void GoBack();                              // the back key: out of what the player is doing, and from there away
    Task<bool> MayLeave(CancelToken ct) const;  // the player's film would be gone

    void StandBefore(const PosAndRot& car);          // for whoever shows it, before it starts
    bool IsCarInFrame(const CarManager& car) const;  // near the middle
    // Without the interface. Name tags are in it where the player shows them.
    Task<Owned<Texture>> CaptureIntoTexture(glm::ivec2 resolution, CancelToken ct);
    void ReverseIntroAnim() { _introOffsetDistanceTarget = IntroOffsetDistance; }  // glides back out

    CameraLocationKeyframe CreateLocationKeyframe() const override;
    void ApplyCameraLocationKeyframe(const CameraLocationKeyframe& keyframe) override;
    void PlayBackSequence();
    void StopSequencePlayback() { _playingBackSequence = false; }
    PhotoModeSequence& Sequence() const { return *_photoModeSequence; }

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnEnable() override { _keys.Enable(); }
    void OnDisable() override { _keys.Disable(); }

    Vec3 MoveSpeed{5, 2.5f, 5};   // sideways, up, ahead: metres a second
    Vec2 RotationSpeed{90, 60};   // sideways, up: degrees a second
    Vec3 HiddenModeMoveSpeed{0};  // the same for each inch of a drag
    Vec2 HiddenModeRotationSpeed{0};
    float XyMoveRate = 6, RotationChangeRate = 9;
    float XRotationRange = 85;  // degrees up and down
    float IntroOffsetDistance = 1.5f, IntroOffsetDecayRate = 3;
    CameraFraming InitialFraming{Vec2{0}, 35, 0};
    float BasePlaybackSpeed = 2;  // metres a second
    CameraLocationKeyframe::SmoothDampParams PlaybackSmoothing;
    FIELDS(PhotoModeCameraSystem, _rig, _beautyCamera, _overlayUiCamera, _translationJoystick, _rotationJoystick,
           _heightInput, _lensShiftController, _hiddenModeTranslationDragZone, _hiddenModeRotationDragZone,
           _focusLengthController, _tiltController, _enableInPlaySequenceMode, _disableInPlaySequenceMode,
           _enableInDirectorMode, _disableInDirectorMode, _captureOverrideVolume, _captureButton, _backButton,
           _directorModeButton, _photoModeButton, _playSequenceButton, _stopSequenceButton, _hiddenModeEnter,
           _hiddenModeExit, _lockHeightButton, _captureAnimation, _waitAfterCapture, _nameVisibilityToggle,
           _photoModeToDirectorMode, _hiddenModeIntroOutro, _playBackToDirector, _heightLockedIntroOutro,
           _keyframeController, _minTrackDistance, _namesVisible, _namesHidden, _filmWarning, _leaveFilm, MoveSpeed,
           RotationSpeed, HiddenModeMoveSpeed, HiddenModeRotationSpeed, XyMoveRate, RotationChangeRate, XRotationRange,
           IntroOffsetDistance, IntroOffsetDecayRate, InitialFraming, BasePlaybackSpeed, PlaybackSmoothing,
           _rotationSpeedModifiers, _groundLayers, _wallLayers)

private:
    using Objects = std::vector<Ref<SceneObject>>;
    void HookButtons();
    void ShowNames(bool visible);
    void ChangeMode(Modes newMode);
    void SwitchObjects() const;
    CameraFraming Framing() const;
    void LockHeight();
    void FindFloor();
    void StayAboveFloor(Vec3& place) const;
    void TickInteractableUpdateLoop();
    void TickPlayBackUpdateLoop();
    void Move(Vec3 way);
    void Turn(Vec2 degrees);
    void LevelTarget();

    // What the two sticks do, for keyboards and gamepads.
    InputActionMap _keys{"Photo Camera"};
    InputAction &_moveAside = _keys.Add("move aside"), &_moveAhead = _keys.Add("move ahead"),
                &_lookAside = _keys.Add("look aside"), &_lookUp = _keys.Add("look up");

    Ref<SceneObject> _rig;  // of the eye
    Ref<BeautyCamera> _beautyCamera;
    Ref<Camera> _overlayUiCamera;  // sees as it does, but the picture in the place of the screen; it draws nothing
    Ref<UiJoystick> _translationJoystick, _rotationJoystick;
    Ref<HeightInput> _heightInput;
    Ref<LensShiftController> _lensShiftController;
    Ref<UiDragEventGenerator> _hiddenModeTranslationDragZone, _hiddenModeRotationDragZone;
    Ref<FocusLengthController> _focusLengthController;
    Ref<TiltController> _tiltController;
    Objects _enableInPlaySequenceMode, _disableInPlaySequenceMode, _enableInDirectorMode, _disableInDirectorMode;
    Ref<Volume> _captureOverrideVolume;
    Ref<QvrButton> _captureButton, _backButton, _directorModeButton, _photoModeButton, _playSequenceButton,
        _stopSequenceButton, _hiddenModeEnter, _hiddenModeExit, _lockHeightButton;
    Ref<AnimationSequence> _captureAnimation;
    Seconds _waitAfterCapture;
    Ref<QvrButton> _nameVisibilityToggle;
    IntroOutroAnimationState _photoModeToDirectorMode, _hiddenModeIntroOutro;
    Ref<AnimationSequence> _playBackToDirector;
    IntroOutroAnimationState _heightLockedIntroOutro;
    Ref<UiPhotoModeKeyframeController> _keyframeController;
    float _minTrackDistance = 1;
    Ref<LocalizedString> _namesVisible, _namesHidden, _filmWarning, _leaveFilm;
    RotationSpeedModifiers _rotationSpeedModifiers;
    std::vector<Layer> _groundLayers{Layer::Drivable};
    LayerSet _wallLayers;  // it moves along them, not through; in the open there are none

    // Where the input wants the camera, and where it is on its way there.
    Vec3 _targetPosition{0}, _currentPosition{0};
    Quat _targetRotation = NoRotation, _currentRotation = NoRotation;
    float _introOffsetDistance = 0, _introOffsetDistanceTarget = 0;
    bool _lockHeight = false;
    Vec3 _floorPosition{0};
    float _lockedFloorHeight = 0;
    Scope _nameVisibilityScope, _disableGhostingScope, _padFliesScope, _suppressTrackPresenterScope,
        _chatBubbleHideScope;
    bool _namesAreVisible = true;
    Modes _mode = Modes::Photo;

    bool _playingBackSequence = false, _playbackFirstFrameInit = false;
    float _currentPlaybackPosition = 0;
    std::size_t _currentPlaybackTrackIndex = 0;
    CameraLocationKeyframe _currentPlaybackKeyframe;
    std::vector<CameraTrack> _currentPlaybackTracks;
    CameraLocationKeyframe::SmoothDampState _smoothDampState;
    std::shared_ptr<PhotoModeSequence> _photoModeSequence = std::make_shared<PhotoModeSequence>();
};
