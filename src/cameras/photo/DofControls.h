// What is sharp in the picture: the car in the middle, one that was chosen, or a distance set by hand.
#pragma once
#include "cameras/photo/AutoFocusVisualiser.h"
#include "cameras/photo/FramingControls.h"
#include "engine/render/Volume.h"
#include "foundation/LocalizedString.h"
#include "ui/QvrButton.h"

// Makes a marker for each car from the template and destroys it when the car is gone; the markers
// do not update themselves but are driven from here.
class DofControls final : public Component {
public:
    // AutoFocus takes the car under the middle of the screen, FocusLock keeps the one chosen, and
    // Manual leaves the distance to the buttons.
    enum class DofFocusMode { AutoFocus, FocusLock, Manual };

    void Start() override;
    void Update() override;
    FIELDS(DofControls, _cameraReference, _dofToggleButton, _dofFocusModeCycleButton, _dofOffSprite, _dofOnSprite,
           _dofOff, _dofOn, _dofFocusModeAutoFocus, _dofFocusModeFocusLock, _dofFocusModeManual, _dofVolume,
           _autoFocusVisualiserTemplate, _autoFocusCanvasGroup, _autoFocusRate, _focusDistanceControlsRoot,
           _focusRangeControlsRoot, _focusDistanceButtons, _focusRangeButtons, _focusDistanceInputRate,
           _focusRangeInputRate, _minManualFocusDistance, _maxManualFocusDistance, _minFocusRange, _maxFocusRange,
           _focusAreaPreviewActivateRate, _focusAreaPreviewDeactivateRate, _focusAreaPreviewHoldTime)

private:
    void ShowToggle() const;
    void MatchMarkersToCars();
    // May be null; ChoosePrimary then keeps what it had.
    AutoFocusVisualiser* NearestToCentre() const;
    void ChoosePrimary();
    void ShowMarkers();
    void Focus();
    void Preview(bool isChanging);
    void ApplyToVolume() const;

    Ref<Camera> _cameraReference;
    Ref<QvrButton> _dofToggleButton, _dofFocusModeCycleButton;
    Ref<Sprite> _dofOffSprite, _dofOnSprite;
    Ref<LocalizedString> _dofOff, _dofOn, _dofFocusModeAutoFocus, _dofFocusModeFocusLock, _dofFocusModeManual;
    Ref<Volume> _dofVolume;
    Ref<AutoFocusVisualiser> _autoFocusVisualiserTemplate;
    Ref<CanvasGroup> _autoFocusCanvasGroup;
    // How quickly the distance eases towards a car; unlike the input rates below, it is no speed
    // in metres.
    float _autoFocusRate = 6;
    Ref<SceneObject> _focusDistanceControlsRoot, _focusRangeControlsRoot;
    HeldPair _focusDistanceButtons, _focusRangeButtons;            // more, less
    float _focusDistanceInputRate = 8, _focusRangeInputRate = 12;  // metres a second
    // The distance limits bind only in manual mode. Auto focus on a car 80 m away uses 80, and
    // switching to manual brings that to 60 at once, even with no button held.
    float _minManualFocusDistance = 0.5f, _maxManualFocusDistance = 60, _minFocusRange = 0.5f, _maxFocusRange = 60;
    float _focusAreaPreviewActivateRate = 12, _focusAreaPreviewDeactivateRate = 5, _focusAreaPreviewHoldTime = 0.6f;

    bool _dofActive = false;
    DofFocusMode _dofFocusMode = DofFocusMode::AutoFocus;
    float _dofFocusDistance = 10, _dofFocusRange = 10;
    // The preview's strength, easing between 0 and 1, and the seconds since a button last changed
    // the focus. The huge first value means no change yet, so nothing is shown.
    float _focusAreaPreview = 0, _timeSinceLastFocusAreaChange = std::numeric_limits<float>::max();
    bool _instantAutoFocusActive = true;  // then the focus follows its car exactly
    // In the order the markers were made; the first is the fallback when no primary is left.
    std::vector<Ref<AutoFocusVisualiser>> _autoFocusVisualisers;
    // Can be off screen, and stays set in manual mode. Null only while there are no cars.
    Ref<AutoFocusVisualiser> _primaryAutoFocusVisualiser;
};
