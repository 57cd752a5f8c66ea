#include "garage/dealer/CarDealerHomeScreen.h"

#include "gamedata/cars/CarDealerDefinition.h"
#include "realtime/ChatHub.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(CarDealerHomeScreen);

CarDealerHomeScreen& CarDealerHomeScreen::Instantiate(const CarDealerState& state, const CarDealerDefinition& dealer,
                                                      const Ref<IChatChannel>& chatChannel) {
    return InstancingStage::InstantiateUi(
        CommonTemplates::Ui().CarDealerHomeScreen.Get(), [&](CarDealerHomeScreen& copy) {
            state.CameraController().OffsetTarget = copy._cameraOffset;
            copy._locationTitle->SetText(TextOf(dealer.Name));
            copy._leaveButton->OnClick().Add(&copy, [&copy] { copy.OnActionSelected(Result::Leave); });
            copy._browseCarsButton->OnClick().Add(&copy, [&copy] { copy.OnActionSelected(Result::BrowseCars); });
            copy.TakeBackKey([&copy] { copy.OnActionSelected(Result::Leave); });
            ChatHub::SetUpFeed(*copy._chatFeed, chatChannel);
            copy.PlayIntro();
        });
}
