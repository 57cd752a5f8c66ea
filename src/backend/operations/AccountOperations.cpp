/*
 * Signs players in and out and changes their account through calls to the server. An answer that
 * brings a login token goes through Store, which gives it to the transport and saves it;
 * DeleteLoginToken takes it from both. Answers with account data or credentials update the loaded
 * models. The device's push token follows the notification settings until Logout ends the
 * subscription.
 */
#include "app/GameplaySettings.h"
#include "app/QvrLocalizationController.h"
#include "backend/GameServerClient.h"
#include "engine/core/FailureCause.h"
#include "foundation/D.h"

void GameServerClient::Store(const std::string& token) {
    _gameServerTransport->SetPlayerAuthorization(token);
    _saveFile.Save(token);
}

void GameServerClient::DeleteLoginToken() {
    _saveFile.Save("");
    _gameServerTransport->ClearPlayerAuthorization();
}

// False comes from the server's answer alone; a call that fails throws instead. The saved token is
// left as it is when it is not valid.
Task<bool> GameServerClient::ValidateLoginToken(CancelToken ct) {
    const auto response = co_await Send(Operations::ValidateLoginToken({_saveFile.Token()}), ct);
    if (response.Valid && response.ReplacementTokenProvided()) Store(response.ReplacementToken);
    co_return response.Valid;
}

// Without the answer nobody else could ever get at the new account: the name stays asked for until one comes.
Task<> GameServerClient::RegisterAsGuest(std::string username, CancelToken ct) {
    auto call = Operations::RegisterAsGuest({username, QvrLocalizationController::ActiveLanguage()});
    // A second try for the same name goes out under the saved id, so that the server can tell it
    // from a new registration. A new id is saved before the call is sent, and so outlasts a game
    // that ends while waiting.
    if (HasAskedFor(username))
        call.id = _saveFile.RegistrationOf(username);
    else
        _saveFile.KeepRegistration(username, call.id);
    const auto answer = Send(call, ct);
    co_await answer.Ended();
    // The token is stored before the registration is forgotten. In the other order, a game that
    // ended in between would have neither the token nor the id to ask again with.
    if (!answer.HasFailed()) Store(answer.Result().Token);
    // After a cancellation or an HttpError the account may exist without our knowing, so the id is
    // kept. Success or another kind of failure settles the matter.
    if (!answer.WasCancelled() && !IsDueTo<HttpError>(answer.Failure())) _saveFile.ForgetRegistration(username);
    // Ended() does not throw; this passes a failure or cancellation on to the caller.
    co_await answer;
}

Task<bool> GameServerClient::InitiateLoginWithEmail(std::string email, CancelToken ct) {
    const auto call = Operations::InitiateLoginWithEmail({std::move(email)});
    co_return (co_await Send(call, ct)).AccountFound;
}

Task<> GameServerClient::CompleteLoginWithEmail(std::string email, std::string code, CancelToken ct) {
    const auto call = Operations::CompleteLoginWithEmail({std::move(email), std::move(code)});
    Store((co_await Send(call, ct)).Token);
}

Task<> GameServerClient::InitiateRegisterWithEmail(std::string email, CancelToken ct) {
    co_await Send(Operations::InitiateRegisterWithEmail({std::move(email)}), ct);
}

Task<> GameServerClient::CompleteRegisterWithEmail(std::string email, std::string code, std::string username,
                                                   CancelToken ct) {
    const auto call = Operations::CompleteRegisterWithEmail(
        {std::move(email), std::move(code), std::move(username), QvrLocalizationController::ActiveLanguage()});
    Store((co_await Send(call, ct)).Token);
}

Task<UsernameValidationResult> GameServerClient::ValidateUsername(std::string username, CancelToken ct) {
    const auto call = Operations::ValidateUsername({std::move(username)});
    co_return (co_await Send(call, ct)).ValidationResult;
}

Task<EmailValidationResult> GameServerClient::ValidateEmail(std::string email, CancelToken ct) {
    const auto call = Operations::ValidateEmail({std::move(email)});
    co_return (co_await Send(call, ct)).ValidationResult;
}

// The server sends this device messages for as long as it knows its token.
void GameServerClient::FollowNotificationSettings() {
    SyncPushTokenAndPreferences().Forget();
    // The callback holds a bare this, and Logout ends the subscription.
    _notificationSubscription = GameplaySettings::OnDeviceNotificationStateChanged.Subscribe(
        [this](const auto&) { SyncPushTokenAndPreferences().Forget(); });
}

Task<> GameServerClient::SyncPushTokenAndPreferences() {
    const auto state = GameplaySettings::GetNotificationState();
    // Without a device token there is nothing to register or to delete.
    if (!state.Token.IsAvailable()) co_return;
    if (state.Enabled)
        co_await Send(Operations::AddOrUpdatePushToken({state.Token.TokenData, state.Categories}), {});
    else
        co_await Send(Operations::DeletePushToken({state.Token.TokenData}), {});
}

// Whoever still has one counts as a player of this device, should the login ever be damaged.
Task<> GameServerClient::ForgetLoginBesideData(CancelToken ct) {
    const auto call = Send(Operations::LogoutAll(), ct);
    co_await call.Ended();
    call.MarkObserved();
    if (call.HasFailed()) D::Error("Failed to end the login: " + MessageOf(call.Failure()));
}

Task<> GameServerClient::Logout(CancelToken ct) {
    // This comes first, so that turning notifications off below does not start a sync of its own.
    _notificationSubscription.End();
    const auto state = GameplaySettings::GetNotificationState();
    if (state.Enabled) {
        if (state.Token.IsAvailable()) {
            const auto call = Send(Operations::DeletePushToken({state.Token.TokenData}), ct);
            co_await call.Ended();
            call.MarkObserved();
            // A failure is logged and goes no further: the player gets logged out on this device
            // even when the server cannot be reached.
            if (call.HasFailed()) D::Error("Failed to delete push token: " + MessageOf(call.Failure()));
        }
        GameplaySettings::DisableNotifications();
    }
    if (_saveFile.LiesBesideData()) co_await ForgetLoginBesideData(ct);
    // The login goes last, since the calls above are made with it.
    DeleteLoginToken();
}

Task<> GameServerClient::LogoutAll(CancelToken ct) {
    // Unlike in Logout, a failure throws here and the login stays on this device, so the player
    // can try again.
    co_await Send(Operations::LogoutAll(), ct);
    DeleteLoginToken();
}

Task<> GameServerClient::ChangeUsername(std::string username, CancelToken ct) {
    const auto call = Operations::ChangeUsername({std::move(username)});
    Account().SetData((co_await Send(call, ct)).Account);
}

Task<> GameServerClient::UpdateLanguage(Language language, CancelToken ct) {
    const auto call = Operations::UpdateLanguage({language});
    Account().SetData((co_await Send(call, ct)).Account);
}

Task<> GameServerClient::InitiateConnectEmail(std::string email, CancelToken ct) {
    co_await Send(Operations::InitiateConnectEmail({std::move(email)}), ct);
}

Task<> GameServerClient::CompleteConnectEmail(std::string email, std::string code, CancelToken ct) {
    const auto call = Operations::CompleteConnectEmail({std::move(email), std::move(code)});
    const auto response = co_await Send(call, ct);
    // The new token has to be in place before the last call, which then goes out with it. Should
    // that call fail, the task fails too, although the email is connected and the token and
    // credentials are already updated.
    Store(response.Token);
    Credentials().SetData(response.Credentials);
    co_await Send(Operations::ExpireInsecureLoginTokens(), ct);
}

Task<> GameServerClient::DisconnectEmail(CancelToken ct) {
    const auto response = co_await Send(Operations::DisconnectEmail(), ct);
    // The answer brings a new token here as well, which takes the place of the one in use.
    Store(response.Token);
    Credentials().SetData(response.Credentials);
}

Task<> GameServerClient::DeleteAccount(CancelToken ct) { co_await Send(Operations::DeleteAccount(), ct); }
