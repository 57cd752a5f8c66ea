/*
 * Shows the quick settings until the close button or the back key raises OnClose. ShowToDriver
 * adds a held brake, and ByBackKey returns a scope that ties ShowToDriver to the back key.
 */
#include "flows/QuickSettingsScreen.h"

#include "cars/CarManager.h"
#include "engine/controls/Focus.h"
#include "flows/Answers.h"
#include "foundation/InstancingStage.h"
#include "ui/CommonTemplates.h"
#include "ui/GlobalBack.h"

REGISTER_TYPE(QuickSettingsScreen);

Task<> QuickSettingsScreen::Show(CancelToken ct) {
    auto& screen = InstancingStage::InstantiateUi(CommonTemplates::Ui().QuickSettingsScreen.Get(),
                                                  [](QuickSettingsScreen& copy) { copy.Setup(); });
    return AnswerOf(screen, screen.OnClose, std::move(ct));
}

Task<> QuickSettingsScreen::ShowToDriver(Ref<CarManager> car, CancelToken ct) {
    // Lives in the coroutine's frame, so it is held until Show has ended and is let go even when
    // Show throws.
    const auto brake = car->HoldBrake();
    co_await Show(std::move(ct));
}

Scope QuickSettingsScreen::ByBackKey(Ref<CarManager> car, CancelToken ct) {
    return GlobalBack::BackHandlerScope([] { return !Focus::HasKeys(); },
                                        [car, ct = std::move(ct)] { ShowToDriver(car, ct).Forget(); });
}

void QuickSettingsScreen::Setup() {
    PlayIntro();
    _closeButton->OnClick().Add(this, [this] { OnClose(); });
    TakeBackKey([this] { OnClose(); });
}
