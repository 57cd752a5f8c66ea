/*
 * Offers the ways into the game and ends with the one the player takes. Show runs Setup on a new
 * copy of the screen, and the buttons raise OnMethodSelected, from which AnswerOf makes the
 * result. The guest button alone goes through ConfirmGuest first and raises the event only after a
 * yes.
 */
#include "flows/access/AccessMethodSelectScreen.h"

#include "flows/Answers.h"
#include "flows/settings/EnvironmentSelect.h"
#include "foundation/InstancingStage.h"
#include "shell/UiHelper.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(AccessMethodSelectScreen);

using enum AccessMethodSelectScreen::Result;

Task<AccessMethodSelectScreen::Result> AccessMethodSelectScreen::Show(CancelToken ct) {
    auto& screen = InstancingStage::InstantiateUi(CommonTemplates::Ui().AccessMethodSelectScreen.Get(),
                                                  [](AccessMethodSelectScreen& copy) { copy.Setup(); });
    return AnswerOf(screen, screen.OnMethodSelected, std::move(ct));
}

void AccessMethodSelectScreen::Setup() {
    PlayIntro();
    _registerAsGuest->OnClick().Add(this, [this] { ConfirmGuest().Forget(); });
    _registerWithEmail->OnClick().Add(this, [this] { OnMethodSelected(RegisterWithEmail); });
    _loginWithEmail->OnClick().Add(this, [this] { OnMethodSelected(LoginWithEmail); });
    if (_debugEnvironmentSelect)
        HideEnvironmentSelectIn(*_debugEnvironmentSelect, [this] { OnMethodSelected(RestartGame); });
}

Task<> AccessMethodSelectScreen::ConfirmGuest() {
    // A second click while the question is open ends here, since the flag is still set. After a no
    // it is cleared, so the guest button works again.
    if (std::exchange(_isConfirming, true)) co_return;
    const bool isSure =
        co_await UiHelper::RequestConfirmation({.Body = TextOf(_registerAsGuestWarning), .Icon = _registerAsGuestIcon},
                                               UiHelper::Safe::Ok, UiHelper::DialogTheme::Warning, DestroyToken());
    _isConfirming = false;
    if (isSure) OnMethodSelected(RegisterAsGuest);
}
