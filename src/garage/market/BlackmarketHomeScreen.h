// What one sees on arrival at the black market: the ways to what it sells, and the way out.
#pragma once
#include "garage/GarageState.h"
#include "realtime/ChatFeed.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"

class BlackmarketHomeScreen final : public AnimatedScreen {
public:
    enum class Result { Leave, BrowsePremiumItems, BrowseCarItemPackPurchases };
    static BlackmarketHomeScreen& Instantiate(const GarageState& garageState,
                                              const Ref<IChatChannel>& chatChannel = {});

    Event<Result> OnActionSelected;
    FIELDS_OF_DERIVED(BlackmarketHomeScreen, AnimatedScreen, _leaveButton, _browsePremiumItemsButton,
                      _browseCarItemPackPurchases, _chatFeed, _cameraOffset)

private:
    Ref<QvrButton> _leaveButton;
    Ref<Button> _browsePremiumItemsButton, _browseCarItemPackPurchases;
    Ref<ChatFeed> _chatFeed;
    CameraFramingPlacementPair _cameraOffset;
};
