// The light below the car: where it glows, how it pulses and its second colour, each with an editor.
#pragma once
#include "customisation/HubScreen.h"
#include "engine/controls/Selectable.h"
#include "store/StyleDisplays.h"

class NeonsHomeScreen final : public HubScreen {
public:
    enum class Result { Back, Layout, PulseStyle, DualColorStyle };
    Event<Result> OnResult;
    void Setup();
    FIELDS_OF_DERIVED(NeonsHomeScreen, AnimatedScreen, _editNeonLayout, _editNeonPulseStyle, _editNeonDualColorStyle,
                      _neonLayoutDisplay, _neonPulseStyleDisplay, _neonDualColorStyleDisplay, _visibleIfLayoutNone,
                      _cameraOffset)

private:
    Ref<Button> _editNeonLayout, _editNeonPulseStyle, _editNeonDualColorStyle;
    Ref<NeonLayoutDisplay> _neonLayoutDisplay;
    Ref<NeonPulseStyleDisplay> _neonPulseStyleDisplay;
    Ref<NeonDualColorStyleDisplay> _neonDualColorStyleDisplay;
    Ref<SceneObject> _visibleIfLayoutNone;
    CameraFramingPlacementPair _cameraOffset;
};
