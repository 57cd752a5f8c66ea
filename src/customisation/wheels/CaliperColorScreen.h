// The colour of an axle's brake callipers.
#pragma once
#include "customisation/CustomisationScreen.h"
#include "customisation/PickerInspector.h"

class CaliperColorScreen final : public CustomisationScreen {
public:
    // The first carries a colour on trial, the second the one to keep.
    Event<Colour> OnColorChange, OnApplyClick;
    void Setup(bool isFront);
    FIELDS_OF_DERIVED(CaliperColorScreen, AnimatedScreen, _inspectorTemplate, _cameraOffset)

private:
    Ref<ColorPickerInspector> _inspectorTemplate;
    CameraFramingPlacementPair _cameraOffset;
    // Starts as what the axle wears, then follows the picker.
    Colour _color;
};
