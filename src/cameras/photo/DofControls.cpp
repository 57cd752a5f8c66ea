/*
 * Decides what the photo camera focuses on and hands the result to the depth of field volume. Each
 * update runs in a fixed order: markers are matched to the cars, one becomes the primary, all are
 * drawn, the focus distance moves towards the primary's car or follows the buttons, and the volume
 * gets the values. The buttons change only the mode or the on/off state and then run the same
 * update, so the screen and the picture answer at once.
 */
#include "cameras/photo/DofControls.h"

#include "engine/core/Time.h"
#include "engine/input/Devices.h"
#include "foundation/InstancingStage.h"

REGISTER_TYPE(DofControls);

void DofControls::Start() {
    _dofToggleButton->OnClick().Add([this] {
        _dofActive = !_dofActive;
        ShowToggle();
        Update();
    });
    _dofFocusModeCycleButton->OnClick().Add([this] {
        using enum DofFocusMode;
        // The cycle is auto, locked, manual and round again, so a lock takes over the car that
        // auto focus had chosen.
        _dofFocusMode = _dofFocusMode == AutoFocus ? FocusLock : _dofFocusMode == FocusLock ? Manual : AutoFocus;
        Update();
    });
    _autoFocusVisualiserTemplate->Owner().SetActive(false);
    // The markers stay unseen until ShowMarkers sets this from the state.
    _autoFocusCanvasGroup->SetAlpha(0);
    ShowToggle();
}

void DofControls::ShowToggle() const {
    _dofToggleButton->SetIcon(_dofActive ? _dofOnSprite.Get() : _dofOffSprite.Get());
    _dofToggleButton->SetLocalizedString(_dofActive ? _dofOn.Get() : _dofOff.Get());
}

void DofControls::Update() {
    MatchMarkersToCars();
    ChoosePrimary();
    ShowMarkers();
    Focus();
    ApplyToVolume();
}

// --------------------------------------------------------------------------------------------------------------- cars

void DofControls::MatchMarkersToCars() {
    // Cars that already have a marker are skipped, so running this each frame adds one only for a
    // new car.
    for (auto* car : CarManager::All())
        if (std::ranges::none_of(_autoFocusVisualisers, [&](const auto& marker) { return marker->Car() == car; }))
            _autoFocusVisualisers.emplace_back(&InstancingStage::InstantiateUiTemplate(
                *_autoFocusVisualiserTemplate, [&](AutoFocusVisualiser& marker) { marker.Setup(car); }));
    // A marker whose car is gone is destroyed along with its entry. This comes before the choice
    // of the primary, which could otherwise fall on it.
    std::erase_if(_autoFocusVisualisers, [](const auto& marker) {
        if (marker->Car()) return false;
        Destroy(&marker->Owner());
        return true;
    });
}

AutoFocusVisualiser* DofControls::NearestToCentre() const {
    // Rounded down to a whole pixel: a width of 2437 gives 1218.
    const Vec2 centre = glm::floor(Devices::ScreenSize() / 2.0f);
    AutoFocusVisualiser* nearest = nullptr;
    // The markers' places are those of the last update, because ShowMarkers runs later. Of two
    // equally near, the earlier in the list wins. Null when none in view covers the middle.
    for (const auto& marker : _autoFocusVisualisers)
        if (!marker->IsOffScreen && marker->Covers(centre) &&
            (!nearest || marker->DistanceTo(centre) < nearest->DistanceTo(centre)))
            nearest = marker.Get();
    return nearest;
}

void DofControls::ChoosePrimary() {
    const Ref before = _primaryAutoFocusVisualiser;
    // With no car in the middle the last choice stays, so looking past a car does not lose the
    // focus.
    if (_dofFocusMode == DofFocusMode::AutoFocus)
        if (auto* nearest = NearestToCentre()) _primaryAutoFocusVisualiser = nearest;
    // Reached at the start and when the chosen car is gone. A lock does not jump to another car:
    // it becomes manual and keeps its distance, or auto if no cars are left.
    if (!_primaryAutoFocusVisualiser) {
        const bool isNobodyLeft = _autoFocusVisualisers.empty();
        _primaryAutoFocusVisualiser = isNobodyLeft ? nullptr : _autoFocusVisualisers.front();
        if (_dofFocusMode == DofFocusMode::FocusLock)
            _dofFocusMode = isNobodyLeft ? DofFocusMode::AutoFocus : DofFocusMode::Manual;
    }
    // For a new car the focus glides again instead of jumping.
    if (_primaryAutoFocusVisualiser != before) _instantAutoFocusActive = false;
}

void DofControls::ShowMarkers() {
    const bool isLocked = _dofFocusMode == DofFocusMode::FocusLock, isManual = _dofFocusMode == DofFocusMode::Manual;
    for (const auto& marker : _autoFocusVisualisers) {
        const bool isPrimary = marker == _primaryAutoFocusVisualiser;
        marker->UpdateState(isPrimary, isLocked);
        // Must precede UpdateManually, which turns it into the marker's alpha.
        marker->Hidden = isLocked && !isPrimary;
        marker->UpdateManually();
    }
    _autoFocusCanvasGroup->SetAlpha(_dofActive && !isManual ? 1.0f : 0.0f);
    _dofFocusModeCycleButton->Owner().SetActive(_dofActive);
    _dofFocusModeCycleButton->SetLocalizedString((isManual   ? _dofFocusModeManual
                                                  : isLocked ? _dofFocusModeFocusLock
                                                             : _dofFocusModeAutoFocus)
                                                     .Get());
}

// -------------------------------------------------------------------------------------------------------------- focus

void DofControls::Focus() {
    const bool isManual = _dofActive && _dofFocusMode == DofFocusMode::Manual;
    _focusDistanceControlsRoot->SetActive(isManual);
    _focusRangeControlsRoot->SetActive(_dofActive);
    // While off, the preview is cleared and its clock set to the largest float, so switching on
    // does not flash it.
    if (!_dofActive) {
        _focusAreaPreview = 0;
        _timeSinceLastFocusAreaChange = std::numeric_limits<float>::max();
        return;
    }
    // Returns whether a button is held, not whether the value moved, so the preview still shows at
    // a limit. With a rate of 12 and a frame of 0.02 s, a range of 10 becomes 10.24.
    const auto move = [](float& value, const HeldPair& buttons, float rate, float least, float most) {
        value = std::clamp(value + float(buttons.Direction()) * rate * Time::DeltaTime(), least, most);
        return buttons.Direction() != 0;
    };
    bool isChanging = move(_dofFocusRange, _focusRangeButtons, _focusRangeInputRate, _minFocusRange, _maxFocusRange);
    if (isManual) {
        // The |= always makes the call; a short-circuiting || would ignore the distance buttons
        // while the range changes.
        isChanging |= move(_dofFocusDistance, _focusDistanceButtons, _focusDistanceInputRate, _minManualFocusDistance,
                           _maxManualFocusDistance);
    } else if (_primaryAutoFocusVisualiser) {
        const float target =
            glm::distance(_cameraReference->Owner().Position(), _primaryAutoFocusVisualiser->Car()->Owner().Position());
        // It eases towards the car until less than 0.1 is left, then follows exactly. Easing for
        // ever would trail behind a moving car.
        _dofFocusDistance =
            _instantAutoFocusActive
                ? target
                : MathUtility::LerpOverTime(_dofFocusDistance, target, _autoFocusRate, Time::SmoothDeltaTime());
        if (std::abs(_dofFocusDistance - target) < 0.1f) _instantAutoFocusActive = true;
    }
    Preview(isChanging);
}

void DofControls::Preview(bool isChanging) {
    const float dt = Time::SmoothDeltaTime();
    // With the default hold of 0.6 s the preview stays that long after the last button is
    // released, then fades at its own, slower rate.
    _timeSinceLastFocusAreaChange = isChanging ? 0 : _timeSinceLastFocusAreaChange + dt;
    const bool isShown = _timeSinceLastFocusAreaChange < _focusAreaPreviewHoldTime;
    _focusAreaPreview =
        MathUtility::LerpOverTime(_focusAreaPreview, isShown ? 1 : 0,
                                  isShown ? _focusAreaPreviewActivateRate : _focusAreaPreviewDeactivateRate, dt);
}

void DofControls::ApplyToVolume() const {
    _dofVolume->Owner().SetActive(_dofActive);
    if (auto* focus = _dofVolume->Find<DepthOfFieldOverride>()) {
        focus->Start.Set(_dofFocusDistance);
        // The range lies behind the distance: 10 and 10 give a start of 10 and an end of 20.
        focus->End.Set(_dofFocusDistance + _dofFocusRange);
        focus->FocusPreview.Set(_focusAreaPreview);
    }
}
