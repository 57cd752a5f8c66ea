/*
 * Takes the player from the start to a running session. A stored login is tried first, and
 * GainAccess asks for a new one only where that fails; both ways then lead to StartSession, so a
 * login has to be in place by then. The steps share _gameServerClient, which DoRun sets before the
 * first of them. Scopes lift the blackout and put it back, so each step says for itself when the
 * player may see the screen.
 */
#include "flows/AccessProcess.h"

#include "backend/QvrFirebase.h"
#include "engine/core/Waits.h"
#include "engine/services/CrashReports.h"
#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "shell/UiHelper.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/LoadingIndicator.h"

REGISTER_TYPE(AccessProcess);

using enum LoadingIndicatorFeature;

Task<Owned<SessionClients>> AccessProcess::Run(Ref<EnvironmentSetupBackgroundScreen> backgroundScreen,
                                               Ref<GameServerClient> gameServerClient, CancelToken ct) {
    auto& process = InstancingStage::Instantiate(CommonTemplates::Processes().AccessProcess.Get());
    const auto ends = DisposeAtEnd(process);
    // Awaited here because the process must live until DoRun has ended; it is disposed of right
    // after, on an exception too.
    co_return co_await process.DoRun(backgroundScreen, gameServerClient, ct);
}

Task<Owned<SessionClients>> AccessProcess::DoRun(Ref<EnvironmentSetupBackgroundScreen> backgroundScreen,
                                                 Ref<GameServerClient> gameServerClient, CancelToken ct) {
    _gameServerClient = gameServerClient;
    co_return co_await WithScopes([&](AsyncScopes& scopes) -> Task<Owned<SessionClients>> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        if (!co_await ValidateExistingSessionIfAny(ct)) {
            // Without this wait a message or the sign-in could come up while the logos still show.
            co_await WaitWhile([&] { return backgroundScreen->IsLogosBeingShown(); }, ct);
            co_await TellWhyLoginIsNoUse(ct);
            co_await WithScopes([&](AsyncScopes& cover) -> Task<> {
                // The cover comes back before the background is switched off, so the player does
                // not see the swap. GainAccess lifts it again once its own pictures are ready, and
                // the background returns when this lambda ends or throws.
                cover.Add(co_await BlackoutScreen::Instance()->ShowScopeAsync());
                const RuntimeDisableSceneObjectScope away(*backgroundScreen);
                co_await GainAccess(ct);
            });
        }
        co_return co_await StartSession(ct);
    });
}

// A login that the server does not know stays until the player has another one: the server may have the wrong copy of
// its data, and find the right one.
Task<bool> AccessProcess::ValidateExistingSessionIfAny(CancelToken ct) {
    D::Log("Validating with existing session");
    const auto loading = LoadingIndicator::Instance()->ShowScope(TextOf(_localizations.Authenticating),
                                                                 DescriptionAlwaysVisible | HoldMinorStage);
    // False stands for two cases: no stored token, where the server is not asked, and a token that
    // it does not accept. TellWhyLoginIsNoUse tells them apart by asking HasLoginToken again.
    if (!_gameServerClient->HasLoginToken() || !co_await _gameServerClient->ValidateLoginToken(ct)) co_return false;
    _gameServerClient->RestoreAuthorization();
    co_return true;
}

Task<> AccessProcess::TellWhyLoginIsNoUse(CancelToken ct) {
    // Read and cleared in one go, whatever follows, so the flag holds the message back one time
    // and not on later runs.
    const bool hasRead = std::exchange(HasReadThatLoginIsUnknown, false);
    const bool isUnknown = _gameServerClient->HasLoginToken();
    // With a token still there, the message is left out only if it has been read. Without one it
    // is shown only if a login was lost, so a player with neither token nor loss sees nothing.
    if (isUnknown ? hasRead : !_gameServerClient->HasLostLogin()) co_return;
    const auto& reason = isUnknown ? _localizations.LoginUnknown : _localizations.LoginsDamaged;
    co_await UiHelper::ShowInfo({.Body = TextOf(reason)}, UiHelper::DialogTheme::Error, ct);
}

Task<Owned<SessionClients>> AccessProcess::StartSession(CancelToken ct) {
    D::Log("Login token acquired... loading account");
    co_return co_await WithScopes([&](AsyncScopes& scopes) -> Task<Owned<SessionClients>> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        const auto loading = LoadingIndicator::Instance()->ShowScope(TextOf(_localizations.LoadingAccountData),
                                                                     DescriptionAlwaysVisible | HoldMinorStage);
        co_await _gameServerClient->StartSession(ct);
        D::Log("Session started and all data loaded");
        // The account is read only after the session has started. Its id goes to Firebase and to
        // the crash reports alike, so entries in both can be matched.
        const auto accountId = _gameServerClient->Account().Id.ToString();
        QvrFirebase::SetUserId(accountId);
        CrashReports::SetMetadata("QvrAccountId", accountId);

        co_await _gameServerClient->AwaitAnswers(ct);
        auto sessionClients = co_await SessionClients::Create(_gameServerClient);
        D::Log("Session created");
        co_return sessionClients;
    });
}
