/*
 * Keeps a row of widgets in step with a shared sequence of keyframes. Adding, moving and deleting
 * by click goes to the sequence first; the sequence raises an event, and the controller's
 * subscriptions then create, reorder or destroy widgets. Each widget also listens to those events
 * itself, to work out which of its buttons apply at its place. Selection is held by the
 * controller, which tells the widgets about it. Both Setup methods have to run before anything
 * else here, since they supply the sequence that the rest relies on.
 */
#include "cameras/photo/KeyframeTimeline.h"

#include "engine/math/Random.h"
#include "foundation/ColorHsv.h"
#include "foundation/Culture.h"
#include "foundation/InstancingStage.h"

REGISTER_TYPE(UiPhotoModeKeyframeWidget);
REGISTER_TYPE(UiPhotoModeKeyframeController);

// The dynamic type alone marks a cut, so whatever is not a CameraCutKeyframe is treated as a
// place.
static bool IsCut(const PhotoModeSequence::Keyframe& keyframe) {
    return dynamic_cast<const CameraCutKeyframe*>(keyframe.get()) != nullptr;
}

// -------------------------------------------------------------------------------------------------------------- widget

void UiPhotoModeKeyframeWidget::Setup(const std::shared_ptr<PhotoModeSequence>& sequence,
                                      const PhotoModeSequence::Keyframe& keyframe) {
    _sequence = sequence;
    _keyframe = keyframe;
    _leftButton->OnClick().Add([this] { OnLeftClicked.Raise(); });
    _rightButton->OnClick().Add([this] { OnRightClicked.Raise(); });
    _keyframeButton->OnClick().Add([this] { OnKeyframeClicked.Raise(); });
    _updatePosition->OnClick().Add([this] { OnUpdatePositionClicked.Raise(); });
    for (const auto& button : _deleteButtons) button->OnClick().Add([this] { OnDeleteClicked.Raise(); });
    // Any change to the sequence can give this widget new neighbours or make it first or last, so
    // it refreshes on all three events and not only on those about its own keyframe.
    _subscriptions.push_back(sequence->OnKeyframeAdded.Subscribe([this](const auto&) { UpdateUi(); }));
    _subscriptions.push_back(sequence->OnKeyframeRemoved.Subscribe([this](const auto&) { UpdateUi(); }));
    _subscriptions.push_back(sequence->OnKeyframesMoved.Subscribe([this] { UpdateUi(); }));
    _keyframeButton->SetIcon(IsCut(keyframe) ? _cutIcon.Get() : _locationIcon.Get());
    _selectedAnim.InitToState(false);
    // Places get a random hue with the saturation and brightness of the base colour, to tell them
    // apart. The hue is not stored in the keyframe, so a new widget for the same place gets
    // another one.
    if (!IsCut(keyframe)) {
        const ColorHsv base = _baseColor;
        _identifierColorTarget->SetColour(ColorHsv(Random::Value(), base.s, base.v));
    }
    UpdateUi();
}

void UiPhotoModeKeyframeWidget::UpdateUi() {
    const auto& keyframes = _sequence->Keyframes();
    const int index = _sequence->IndexOf(_keyframe), last = int(keyframes.size()) - 1;
    // The sequence raises its removal event after the keyframe has left the list, so the widget of
    // the removed one can still be called here with an index of -1.
    if (index < 0) return;
    const bool goesLeft = index > 0, goesRight = index < last, isPlace = !IsCut(_keyframe);
    _leftButton->Owner().SetActive(goesLeft);
    _rightButton->Owner().SetActive(goesRight);
    _updatePosition->Owner().SetActive(isPlace);
    // Only a cut that is alone in the row has neither arrows nor an update button, and it alone
    // gets the inline delete button.
    const bool isDetached = goesLeft || goesRight || isPlace;
    _detachedDeleteButtonRoot->SetActive(isDetached);
    _inlineDeleteButtonRoot->SetActive(!isDetached);
    // goesRight has to be tested first: it guarantees that index + 1 is inside the list. The line
    // is drawn between two neighbouring places and never to or from a cut.
    _connectionRoot->SetActive(goesRight && isPlace && !IsCut(keyframes[std::size_t(index + 1)]));
}

// ---------------------------------------------------------------------------------------------------------------- row

void UiPhotoModeKeyframeController::Setup(const std::shared_ptr<PhotoModeSequence>& sequence,
                                          IKeyframeCamera& cameraSystem) {
    _photoModeSequence = sequence;
    _cameraSystem = &cameraSystem;
    _subscriptions.push_back(
        sequence->OnKeyframeAdded.Subscribe([this](const Keyframe& keyframe) { OnKeyframeAdded(keyframe); }));
    _subscriptions.push_back(sequence->OnKeyframesMoved.Subscribe([this] { OnKeyframesMoved(); }));
    _subscriptions.push_back(
        sequence->OnKeyframeRemoved.Subscribe([this](const Keyframe& keyframe) { OnKeyframeRemoved(keyframe); }));
    _keyframeWidgetTemplate->Owner().SetActive(false);
    _deselectCatcher->Owner().SetActive(false);
    HookButtons();
    ShowEasing();
    // A step of 0 brings the stored speed within its limits and fills in the text.
    ChangePlaySpeed(0);
    // Keyframes that were in the sequence before the subscription raised no event here, so they
    // are passed through the same handler by hand.
    for (const auto& keyframe : sequence->Keyframes()) OnKeyframeAdded(keyframe);
}

void UiPhotoModeKeyframeController::HookButtons() {
    _deselectCatcher->OnClick.Add([this] { UpdateSelection(nullptr); });
    _addLocationKeyframe->OnClick().Add([this] {
        _photoModeSequence->AddKeyframe(
            std::make_shared<CameraLocationKeyframe>(_cameraSystem->CreateLocationKeyframe()));
    });
    // Keyframes are told apart by pointer, so each click needs an object of its own, even though
    // cuts carry no data.
    _addCutKeyframe->OnClick().Add([this] { _photoModeSequence->AddKeyframe(std::make_shared<CameraCutKeyframe>()); });
    _easingModeCycle->OnClick().Add([this] { CycleEasing(); });
    _playSpeedIncrease->OnClick().Add([this] { ChangePlaySpeed(_playSpeedStep); });
    _playSpeedDecrease->OnClick().Add([this] { ChangePlaySpeed(-_playSpeedStep); });
}

void UiPhotoModeKeyframeController::CycleEasing() {
    using enum EasingFunction;
    auto& mode = _photoModeSequence->EasingMode;
    // Goes Linear, InCubic, OutCubic, InOutCubic and back to Linear. A mode added here also needs
    // a case in ShowEasing, which throws for one it has no text for.
    mode = mode == Linear ? InCubic : mode == InCubic ? OutCubic : mode == OutCubic ? InOutCubic : Linear;
    ShowEasing();
}

void UiPhotoModeKeyframeController::ShowEasing() const {
    const auto textOf = [this](EasingFunction mode) {
        switch (mode) {
            case EasingFunction::Linear:
                return _easingLinear;
            case EasingFunction::InCubic:
                return _easingEaseIn;
            case EasingFunction::OutCubic:
                return _easingEaseOut;
            case EasingFunction::InOutCubic:
                return _easingEaseInOut;
            default:
                throw std::out_of_range("UiPhotoModeKeyframeController: easing");
        }
    };
    _easingModeCycle->SetLocalizedString(textOf(_photoModeSequence->EasingMode).Get());
}

void UiPhotoModeKeyframeController::ChangePlaySpeed(float by) {
    auto& speed = _photoModeSequence->PlaySpeed;
    // With the default limits of 0.25 and 10, a step down from 0.25 leaves the speed at 0.25, so
    // it reaches neither zero nor a negative value.
    speed = std::clamp(speed + by, _playSpeedMin, _playSpeedMax);
    _playSpeedText->SetText(Culture::Current().FormatNumber(speed, "F2") + "x");
}

UiPhotoModeKeyframeWidget* UiPhotoModeKeyframeController::WidgetOf(const Keyframe& keyframe) const {
    const auto found =
        std::ranges::find_if(_keyframeWidgets, [&](const auto& widget) { return widget->Keyframe() == keyframe; });
    return found == _keyframeWidgets.end() ? nullptr : found->Get();
}

// A null or unknown keyframe has no widget and scrolls nothing, so callers can pass a cleared
// selection.
void UiPhotoModeKeyframeController::Reveal(const Keyframe& keyframe) const {
    if (const auto* widget = WidgetOf(keyframe))
        _timelineScrollRect->Reveal(*widget->Owner().GetComponent<RectTransform>());
}

void UiPhotoModeKeyframeController::OnKeyframeAdded(const Keyframe& keyframe) {
    const auto setUp = [&](UiPhotoModeKeyframeWidget& widget) {
        widget.Setup(_photoModeSequence, keyframe);
        // The handlers hold their own copy of the shared pointer, because the reference passed to
        // this method may not outlast the call.
        widget.OnDeleteClicked.Add([this, keyframe] { _photoModeSequence->RemoveKeyframe(keyframe); });
        widget.OnKeyframeClicked.Add([this, keyframe] { UpdateSelection(keyframe); });
        widget.OnLeftClicked.Add([this, keyframe] { _photoModeSequence->MoveKeyframeLeft(keyframe); });
        widget.OnRightClicked.Add([this, keyframe] { _photoModeSequence->MoveKeyframeRight(keyframe); });
        // The place is overwritten inside the existing object. Its pointer, and with it its
        // position in the sequence and its widget, stays the same, and the sequence raises no
        // event.
        widget.OnUpdatePositionClicked.Add([this, keyframe] {
            if (auto* place = dynamic_cast<CameraLocationKeyframe*>(keyframe.get()))
                *place = _cameraSystem->CreateLocationKeyframe();
            UpdateSelection(nullptr);
        });
    };
    // Adding at the end matches AddKeyframe, which also appends, so the list stays in the
    // sequence's order without sorting.
    _keyframeWidgets.emplace_back(&InstancingStage::InstantiateUiTemplate(*_keyframeWidgetTemplate, setUp));
    Reveal(keyframe);
}

void UiPhotoModeKeyframeController::OnKeyframesMoved() {
    std::ranges::sort(_keyframeWidgets, {},
                      [&](const auto& widget) { return _photoModeSequence->IndexOf(widget->Keyframe()); });
    // Sending each widget to the last position in turn leaves them in sorted order behind any
    // other children. From T, A, B with B wanted first: B goes last, then A, which gives T, B, A.
    for (const auto& widget : _keyframeWidgets)
        widget->Owner().SetSiblingIndex(int(widget->Owner().Parent()->Children().size()) - 1);
    Reveal(_selectedKeyframe);
}

void UiPhotoModeKeyframeController::OnKeyframeRemoved(const Keyframe& keyframe) {
    if (auto* widget = WidgetOf(keyframe)) {
        // The entry leaves the list before its object is destroyed, so the loop in UpdateSelection
        // below does not meet it.
        std::erase(_keyframeWidgets, widget);
        Destroy(&widget->Owner());
    }
    UpdateSelection(nullptr);
}

// Works as a toggle: passing the selected keyframe clears the selection, another one replaces it,
// and null always clears. Removing or updating any keyframe uses the null case.
void UiPhotoModeKeyframeController::UpdateSelection(const Keyframe& keyframe) {
    const Keyframe wanted = keyframe == _selectedKeyframe ? nullptr : keyframe;
    // Touched again, a place is where the camera goes.
    if (const auto* place = dynamic_cast<const CameraLocationKeyframe*>(keyframe.get()); place && !wanted)
        _cameraSystem->ApplyCameraLocationKeyframe(*place);
    _selectedKeyframe = wanted;
    for (const auto& widget : _keyframeWidgets) widget->SetSelection(wanted && widget->Keyframe() == wanted);
    Reveal(wanted);
    _deselectCatcher->Owner().SetActive(wanted != nullptr);
}
