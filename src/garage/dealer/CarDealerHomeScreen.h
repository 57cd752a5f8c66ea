// What one sees on arrival at a dealer: its name, the way to the cars, and the way out.
#pragma once
#include "garage/dealer/CarDealerState.h"
#include "realtime/ChatFeed.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"

class CarDealerHomeScreen final : public AnimatedScreen {
public:
    enum class Result { Leave, BrowseCars };
    static CarDealerHomeScreen& Instantiate(const CarDealerState& state, const CarDealerDefinition& dealer,
                                            const Ref<IChatChannel>& chatChannel = {});

    Event<Result> OnActionSelected;
    FIELDS_OF_DERIVED(CarDealerHomeScreen, AnimatedScreen, _locationTitle, _leaveButton, _browseCarsButton, _chatFeed,
                      _cameraOffset)

private:
    Ref<Label> _locationTitle;
    Ref<QvrButton> _leaveButton, _browseCarsButton;
    Ref<ChatFeed> _chatFeed;
    CameraFramingPlacementPair _cameraOffset;
};
