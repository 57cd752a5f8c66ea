/*
 * Runs the settings from opening to closing and tells the caller whether the game has to restart.
 * The header request, the hidden chat bubble and the backdrop are held by local scopes, so they
 * last across repeated screens and end with the coroutine, also when it throws.
 */
#include "flows/SettingsProcess.h"

#include "flows/settings/SettingsScreen.h"
#include "foundation/InstancingStage.h"
#include "realtime/ChatHub.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "shell/UiHelper.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(SettingsProcess);

Task<SettingsProcess::Result> SettingsProcess::Run(Ref<GameServerClient> gameServerClient, Ref<GarageState>,
                                                   CancelToken ct) {
    auto& process = InstancingStage::Instantiate(CommonTemplates::Processes().SettingsProcess.Get());
    const auto ends = DisposeAtEnd(process);
    const auto header = HeaderBarShowRequestBuilder::Create().WithWalletClickHandler([](const auto&) {}).ShowScope();
    const auto bubble = ChatHub::HideBubbleScope();
    const Ref backdrop = &SettingsBackdropScreen::Instantiate();
    const Scope backdropEnds([backdrop] {
        // The backdrop may have been destroyed before this scope ends.
        if (backdrop) backdrop->Dispose();
    });
    while (true) {
        const auto answer = co_await UiHelper::Attempt(SettingsScreen::Show(gameServerClient, ct));
        // An attempt without an answer goes round again and opens a new screen.
        if (answer) co_return *answer == SettingsScreen::Result::RestartGame ? Result::RestartGame : Result::None;
    }
}
