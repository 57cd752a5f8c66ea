// The colours of an axle's wheels: spokes and rim, apart or as one, and the brake callipers.
#pragma once
#include "customisation/HubScreen.h"
#include "customisation/wheels/LinkableWheelDataDisplay.h"
#include "store/CheckoutDisplays.h"

class WheelsPaintHomeScreen final : public HubScreen {
public:
    enum class Result { Back, EditSpokes, EditRim, EditCalipers };
    Event<Result> OnResult;
    Event<CarWheelPaint> OnPaintChange;
    void Setup(bool frontWheels);
    FIELDS_OF_DERIVED(WheelsPaintHomeScreen, AnimatedScreen, _linkableRimsPaintDisplay, _wheelPaintDisplay,
                      _calipersButton, _cameraOffset)

private:
    void Refresh();
    Ref<LinkableWheelDataDisplay> _linkableRimsPaintDisplay;
    Ref<WheelPaintDisplay> _wheelPaintDisplay;
    Ref<Button> _calipersButton;
    CameraFramingPlacementPair _cameraOffset;
    CarWheelPaint _paint;
};

bool AnyNewWheelPaint(const CarNewAlerts& alerts);
