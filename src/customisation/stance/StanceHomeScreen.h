// How the car stands: its suspension and its camber, each with an editor.
#pragma once
#include "customisation/HubScreen.h"
#include "engine/controls/Selectable.h"
#include "store/StyleDisplays.h"

class StanceHomeScreen final : public HubScreen {
public:
    enum class Result { Back, Suspension, Camber };
    Event<Result> OnResult;
    void Setup();
    FIELDS_OF_DERIVED(StanceHomeScreen, AnimatedScreen, _editSuspension, _editCamber, _suspensionDisplay,
                      _camberDisplay, _cameraOffset)

private:
    Ref<Button> _editSuspension, _editCamber;
    Ref<SuspensionDisplay> _suspensionDisplay;
    Ref<CamberDisplay> _camberDisplay;
    CameraFramingPlacementPair _cameraOffset;
};
