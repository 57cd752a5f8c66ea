// What one sees on arrival at the black market: the ways to what it sells, and the way out.
#pragma once
#include "garage/GarageState.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"

class BlackmarketHomeScreen final : public AnimatedScreen {
public:
    enum class Result { Leave, BrowsePremiumItems, BrowseCarItemPackPurchases };
    static BlackmarketHomeScreen& Instantiate(const GarageState& garageState);

    Event<Result> OnActionSelected;
    FIELDS_OF_DERIVED(BlackmarketHomeScreen, AnimatedScreen, _leaveButton, _browsePremiumItemsButton,
                      _browseCarItemPackPurchases, _cameraOffset)

private:
    Ref<QvrButton> _leaveButton;
    Ref<Button> _browsePremiumItemsButton, _browseCarItemPackPurchases;
    CameraFramingPlacementPair _cameraOffset;
};
