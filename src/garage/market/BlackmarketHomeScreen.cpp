#include "garage/market/BlackmarketHomeScreen.h"

#include "foundation/InstancingStage.h"
#include "realtime/ChatHub.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(BlackmarketHomeScreen);

BlackmarketHomeScreen& BlackmarketHomeScreen::Instantiate(const GarageState& garageState,
                                                          const Ref<IChatChannel>& chatChannel) {
    return InstancingStage::InstantiateUi(
        CommonTemplates::Ui().BlackmarketHomeScreen.Get(), [&](BlackmarketHomeScreen& copy) {
            garageState.CameraController().OffsetTarget = copy._cameraOffset;
            const auto answers = [&copy](Event<>& click, Result result) {
                click.Add(&copy, [&copy, result] { copy.OnActionSelected(result); });
            };
            answers(copy._leaveButton->OnClick(), Result::Leave);
            answers(copy._browsePremiumItemsButton->OnClick, Result::BrowsePremiumItems);
            answers(copy._browseCarItemPackPurchases->OnClick, Result::BrowseCarItemPackPurchases);
            copy.TakeBackKey([&copy] { copy.OnActionSelected(Result::Leave); });
            ChatHub::SetUpFeed(*copy._chatFeed, chatChannel);
            copy.PlayIntro();
        });
}
