/*
 * Shows the items just unlocked and waits for the OK button. Setup, handed to InstantiateUi, fills
 * the row of items, asks for the header bar and plays the intro.
 */
#include "store/screens/UnlockAllItemsConfirmationScreen.h"

#include "foundation/InstancingStage.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(UnlockAllItemsConfirmationScreen);

Task<> UnlockAllItemsConfirmationScreen::Show(std::vector<Ref<CarEarnableDefinition>> items, CancelToken ct) {
    co_await WithScopes([=](AsyncScopes& scopes) -> Task<> {
        auto& screen = scopes.Add(
            InstancingStage::InstantiateUi(CommonTemplates::Ui().UnlockAllItemsConfirmationScreen.Get(),
                                           [&](UnlockAllItemsConfirmationScreen& copy) { copy.Setup(items); }));
        return screen._okButton->OnClick().Next(ct);
    });
}

void UnlockAllItemsConfirmationScreen::Setup(const std::vector<Ref<CarEarnableDefinition>>& items) {
    _itemRow->Setup(items, std::make_shared<FallbackQueryResolver>());
    // Going back raises the same click event as the OK button, so Show needs just one wait for
    // both ways out.
    _header = HeaderBarShowRequestBuilder::Create()
                  .AddBackHandler([this] { _okButton->OnClick()(); })
                  .HidingAnyDynamicContent()
                  .ShowScope();
    PlayIntro();
}
