/*
 * Shows the race pass explainer from its template and waits until that copy closes or ct ends the
 * wait. Callers reach it through the pointer that is put into Openers here.
 */
#include "store/screens/RacePassExplainerScreen.h"

#include "foundation/InstancingStage.h"
#include "gamedata/GameDatabase.h"
#include "shell/Openers.h"
#include "shell/UiHelper.h"
#include "store/TransactionPreApprovalHandler.h"
#include "ui/CommonTemplates.h"
#include "ui/LoadingIndicator.h"

REGISTER_TYPE(RacePassExplainerScreen);

static const bool IsKnown = (Openers::All().RacePassExplainer = &RacePassExplainerScreen::ShowIfNeeded, true);

Task<> RacePassExplainerScreen::ShowIfNeeded(Ref<::GameServerClient> gameServerClient, CancelToken ct) {
    co_await WithScopes([=](AsyncScopes& scopes) -> Task<> {
        auto& screen = scopes.Add(InstancingStage::InstantiateUi(
            CommonTemplates::Ui().RacePassExplainerScreen.Get(),
            [&](RacePassExplainerScreen& copy) { copy.Setup(*gameServerClient, false, [](const auto&) {}); }));
        // The wait is returned, not awaited, so this lambda's locals are gone while the screen is
        // open; scopes keeps the copy.
        return screen.OnClose.Next(ct);
    });
}
