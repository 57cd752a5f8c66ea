// The row in which a player edits the sequence of the photo camera.
#pragma once
#include "cameras/photo/PhotoModeSequence.h"
#include "engine/controls/ScrollRect.h"
#include "engine/ui/Graphic.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/QvrButton.h"

// The camera that goes to the places of the sequence.
class IKeyframeCamera {
public:
    virtual ~IKeyframeCamera() = default;
    virtual CameraLocationKeyframe CreateLocationKeyframe() const = 0;  // where it is
    virtual void ApplyCameraLocationKeyframe(const CameraLocationKeyframe& keyframe) = 0;
};

// One place, or one cut.
class UiPhotoModeKeyframeWidget final : public Component {
public:
    // The widget only reports clicks and leaves the sequence alone; whoever creates it adds the
    // handlers that act on them.
    Event<> OnLeftClicked, OnRightClicked, OnDeleteClicked, OnKeyframeClicked, OnUpdatePositionClicked;

    // Call it once for each widget, before anything else: every call adds listeners to the buttons
    // and the sequence, so a second one would make each click count twice.
    void Setup(const std::shared_ptr<PhotoModeSequence>& sequence, const PhotoModeSequence::Keyframe& keyframe);
    void SetSelection(bool selected) { _selectedAnim.SetState(selected); }
    const PhotoModeSequence::Keyframe& Keyframe() const { return _keyframe; }
    FIELDS(UiPhotoModeKeyframeWidget, _selectedAnim, _leftButton, _rightButton, _updatePosition, _deleteButtons,
           _detachedDeleteButtonRoot, _inlineDeleteButtonRoot, _keyframeButton, _connectionRoot, _cutIcon,
           _locationIcon, _baseColor, _identifierColorTarget)

private:
    // Picks the visible buttons from the keyframe's index and its right neighbour; does nothing
    // once the keyframe has left the sequence.
    void UpdateUi();

    IntroOutroAnimationState _selectedAnim;
    Ref<QvrButton> _leftButton, _rightButton, _updatePosition;
    // All of these raise the same event, so it does not matter which root the pressed one belongs
    // to.
    std::vector<Ref<QvrButton>> _deleteButtons;
    // UpdateUi activates exactly one of the two.
    Ref<SceneObject> _detachedDeleteButtonRoot, _inlineDeleteButtonRoot;
    Ref<QvrButton> _keyframeButton;
    Ref<SceneObject> _connectionRoot;  // to the next one
    Ref<Sprite> _cutIcon, _locationIcon;
    // Only its saturation and brightness are used; the hue is replaced.
    Colour _baseColor;
    Ref<Graphic> _identifierColorTarget;
    std::shared_ptr<PhotoModeSequence> _sequence;
    // Shared ownership keeps the keyframe alive after it leaves the sequence, so the widget can
    // still look it up and find it missing.
    PhotoModeSequence::Keyframe _keyframe;
    std::vector<Subscription> _subscriptions;
};

// Owns the selection and the list of widgets, and carries out what the widgets report.
class UiPhotoModeKeyframeController final : public Component {
public:
    // The camera is not owned and must live as long as the buttons of the row can be clicked.
    // Calling this again would hook up the buttons twice.
    void Setup(const std::shared_ptr<PhotoModeSequence>& sequence, IKeyframeCamera& cameraSystem);
    // Selects the keyframe, or deselects it if it is already selected; in that second case a place
    // is also applied to the camera. Null clears the selection.
    void UpdateSelection(const PhotoModeSequence::Keyframe& keyframe);
    FIELDS(UiPhotoModeKeyframeController, _keyframeWidgetTemplate, _deselectCatcher, _addLocationKeyframe,
           _addCutKeyframe, _easingModeCycle, _timelineScrollRect, _playSpeedIncrease, _playSpeedDecrease,
           _playSpeedText, _playSpeedStep, _playSpeedMin, _playSpeedMax, _easingLinear, _easingEaseIn, _easingEaseOut,
           _easingEaseInOut)

private:
    using Keyframe = PhotoModeSequence::Keyframe;
    void HookButtons();
    void OnKeyframeAdded(const Keyframe& keyframe);
    void OnKeyframesMoved();
    void OnKeyframeRemoved(const Keyframe& keyframe);
    // Null when no widget shows the keyframe.
    UiPhotoModeKeyframeWidget* WidgetOf(const Keyframe& keyframe) const;
    void Reveal(const Keyframe& keyframe) const;
    void CycleEasing();
    void ShowEasing() const;
    void ChangePlaySpeed(float by);

    Ref<UiPhotoModeKeyframeWidget> _keyframeWidgetTemplate;
    Ref<Button> _deselectCatcher;
    Ref<QvrButton> _addLocationKeyframe, _addCutKeyframe, _easingModeCycle;
    Ref<ScrollRect> _timelineScrollRect;
    Ref<QvrButton> _playSpeedIncrease, _playSpeedDecrease;
    Ref<Label> _playSpeedText;
    // The minimum has to stay above zero to keep the speed positive.
    float _playSpeedStep = 0.25f, _playSpeedMin = 0.25f, _playSpeedMax = 10;
    Ref<LocalizedString> _easingLinear, _easingEaseIn, _easingEaseOut, _easingEaseInOut;
    std::shared_ptr<PhotoModeSequence> _photoModeSequence;
    // Null while nothing is selected.
    Keyframe _selectedKeyframe;
    Ref<IKeyframeCamera> _cameraSystem;
    std::vector<Ref<UiPhotoModeKeyframeWidget>> _keyframeWidgets;  // in the sequence's order
    std::vector<Subscription> _subscriptions;
};
