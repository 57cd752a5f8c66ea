// A car's wheels: rims, paint and tyres side by side, each for front and rear apart or for both. Linking them counts at
// once.
#pragma once
#include "customisation/HubScreen.h"
#include "customisation/wheels/LinkableWheelDataDisplay.h"
#include "store/CheckoutDisplays.h"
#include "store/PartDisplays.h"

// Works on a copy of the wheels and reports through two events; it does not write to the build
// itself.
class WheelsHomeScreen final : public HubScreen {
public:
    enum class Way { Back, Rims, Paint, Tires };
    struct Result {
        // Back is the default, so that an empty Result leads home. Front has a meaning only for
        // the other ways.
        Way To = Way::Back;
        bool Front = false;
    };
    Event<Result> OnResult;
    // Carries the complete set, so that a listener can replace the build's wheels as a whole.
    Event<CarWheels> OnWheelsChanged;
    // Once for a screen, because it binds displays that can be bound only once.
    void Setup();
    FIELDS_OF_DERIVED(WheelsHomeScreen, AnimatedScreen, _linkableWheelRimsDisplay, _linkableWheelPaintDisplay,
                      _linkableTireDisplay, _frontRimsDisplay, _rearRimsDisplay, _frontWheelPaintDisplay,
                      _rearWheelPaintDisplay, _frontTireDisplay, _rearTireDisplay, _cameraOffset)

private:
    void Bind(LinkableWheelDataDisplay& display, Way editor, LinkableWheelDataDisplay::Link link);
    void Refresh();

    Ref<LinkableWheelDataDisplay> _linkableWheelRimsDisplay, _linkableWheelPaintDisplay, _linkableTireDisplay;
    Ref<WheelsDisplay> _frontRimsDisplay, _rearRimsDisplay;
    Ref<WheelPaintDisplay> _frontWheelPaintDisplay, _rearWheelPaintDisplay;
    Ref<TireDisplay> _frontTireDisplay, _rearTireDisplay;
    CameraFramingPlacementPair _cameraOffset;
    CarWheels _wheels;
};
