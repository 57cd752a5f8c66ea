/*
 * Shows the player's name and login state, and carries out renaming, linking and unlinking an
 * e-mail, deletion and logout. Awake only binds the buttons; Setup has to supply the client before
 * one is pressed, since every action begins with _gameServerClient. Each action runs as a task of
 * its own, asks the player what it needs and then calls the server. Changes to the account come
 * back through the two subscriptions, while logout and deletion end in RestartRequired.
 */
#include "flows/settings/UiAccountSettings.h"

#include "flows/AccountDialogs.h"
#include "flows/Answers.h"
#include "foundation/D.h"
#include "gamedata/GameDatabase.h"
#include "model/metagame/MetagameData.h"
#include "shell/HeaderBar.h"
#include "store/TransactionPreApprovalHandler.h"
#include "ui/BlackoutScreen.h"

REGISTER_TYPE(UiAccountSettings);

using Theme = UiHelper::DialogTheme;

static UiHelper::DialogTexts TextsOf(const DialogLocale& locale) {
    return {.Title = TextOf(locale.Title), .Body = TextOf(locale.Body)};
}
// The confirming button repeats the text of the button that led here, so both name the action
// alike.
static UiHelper::DialogTexts TextsOf(const DialogLocale& locale, const QvrButton& asked) {
    return {.Title = TextOf(locale.Title), .Body = TextOf(locale.Body), .Ok = asked.Text()};
}

void UiAccountSettings::Setup(Ref<GameServerClient> gameServerClient) {
    // Ends the subscriptions of an earlier Setup, so that a second call does not leave the page
    // listening to the old client.
    CleanUp();
    _gameServerClient = gameServerClient;
    _credentialsChanged =
        gameServerClient->Credentials().OnChange.Subscribe([this](const auto&) { ShowCredentials(); });
    _accountChanged = gameServerClient->Account().OnChange.Subscribe(
        [this](const Ref<Account>& account) { _username->SetFromAccount(*account); });
    // The subscriptions tell of changes only, so the present state is drawn here once.
    ShowCredentials();
    _username->SetFromAccount(gameServerClient->Account());
}

void UiAccountSettings::CleanUp() {
    // Both subscriptions end before the client is cleared, because ShowCredentials uses the client
    // without a check.
    _credentialsChanged.End();
    _accountChanged.End();
    _gameServerClient = nullptr;
}

void UiAccountSettings::ShowCredentials() {
    const auto& credentials = _gameServerClient->Credentials();
    for (const auto& warning : _guestAccountWarningRoots) warning->SetActive(credentials.GuestAccessOnly());
    _emailLinkedAccountDisplay->SetIsLinked(credentials.HasEmail());
    _emailLinkedAccountDisplay->SetHint(credentials.EmailHint());
}

void UiAccountSettings::Awake() {
    _changeUsername->CurrencyDisplay->SetCurrencyBundle(GameDatabase::First<MetagameData>().ChangeUsernameCost);
    const auto bind = [this](Event<>& pressed, Task<> (UiAccountSettings::*action)()) {
        // The member pointer is captured by value, as bind's parameters do not outlive Awake.
        // Nobody waits for the started task, so each action deals with its own outcome.
        pressed.Add(this, [this, action] { (this->*action)().Forget(); });
    };
    bind(_changeUsername->Button->OnClick(), &UiAccountSettings::ChangeUsername);
    bind(_emailLinkedAccountDisplay->OnUnlink(), &UiAccountSettings::UnlinkEmail);
    bind(_emailLinkedAccountDisplay->OnLink(), &UiAccountSettings::LinkEmail);
    bind(_deleteAccountButton->OnClick(), &UiAccountSettings::DeleteAccount);
    bind(_logoutButton->OnClick(), &UiAccountSettings::Logout);
}

void UiAccountSettings::OnEnable() {
    // The page can be enabled before Setup or after CleanUp, when there is no client to ask.
    if (_gameServerClient && _gameServerClient->Credentials().GuestAccessOnly())
        UiHelper::ShowInfo(TextsOf(_guestAccountWarning), Theme::Warning, DestroyToken()).Forget();
}

Task<> UiAccountSettings::ChangeUsername() {
    // A copy, because CleanUp can clear the member while this coroutine is waiting.
    const auto client = _gameServerClient;
    const auto ct = DestroyToken();
    const auto approval = co_await UiHelper::Attempt(
        TransactionPreApprovalHandler::Create(*client, GameDatabase::First<MetagameData>().ChangeUsernameCost)
            .RunOrTell(ct));
    // An empty approval means that the attempt itself failed; the other case is a price the player
    // cannot pay. Neither opens the name dialog.
    if (!approval || (*approval)->As<InsufficientCurrencyResult>()) co_return;
    const auto headerBar = HeaderBar::Instance()->HideScope();
    // Lives outside the step: if the step runs again, the dialog starts with the name typed last
    // and not with the account's.
    auto name = client->Account().Username();
    const bool hasChanged = co_await OfferStep([&]() -> Task<StepOutcome> {
        const auto entered = co_await EnterUsernameDialogBuilder::Create(client)
                                 .WithTitle(TextOf(_enterNewUsername))
                                 .WithSubmitText(TextOf(_submit))
                                 .WithPrefilledUsername(name)
                                 .Show(ct);
        if (!entered.Submit) co_return false;
        name = entered.Username;
        co_await WhileLoading(client->ChangeUsername(name, ct));
        co_return true;
    });
    if (hasChanged) D::Log("Username changed successfully");
}

Task<> UiAccountSettings::LinkEmail() {
    const auto client = _gameServerClient;
    const auto ct = DestroyToken();
    // Kept outside the step as well, so another round is prefilled with the address typed before.
    std::string email;
    const bool isLinked = co_await OfferStep([&]() -> Task<StepOutcome> {
        // Taken inside the step, so the header bar is hidden only while a round runs and is
        // released between rounds.
        const auto headerBar = HeaderBar::Instance()->HideScope();
        const auto entered = co_await EnterEmailDialogBuilder::Create(client)
                                 .WithTitle(TextOf(_enterEmail))
                                 .WithPrefilledEmail(email)
                                 .Show(ct);
        if (!entered.Submit) co_return false;
        email = entered.Email;
        co_await WhileLoading(client->InitiateConnectEmail(email, ct));
        // Leaving the code entry is neither success nor a refusal of the whole, so the outcome
        // stays open instead of being false.
        if (!co_await VerifyEmail(email)) co_return std::nullopt;
        co_return true;
    });
    D::Log(isLinked ? "Email linked successfully" : "Email linking cancelled");
}

Task<bool> UiAccountSettings::VerifyEmail(std::string email) {
    const auto client = _gameServerClient;
    const auto ct = DestroyToken();
    co_return co_await WithScopes([&](AsyncScopes& scopes) -> Task<bool> {
        // Hiding the blackout is itself a task, so its scope is handed to WithScopes, which holds
        // it while codes are offered.
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        // Captures locals by reference, which holds because OfferCodes is awaited before they go.
        const auto send = [&](const std::string& code) {
            return WhileLoading(client->CompleteConnectEmail(email, code, ct), TextOf(_verifying));
        };
        co_return co_await OfferCodes(send, ct);
    });
}

Task<> UiAccountSettings::UnlinkEmail() {
    const auto client = _gameServerClient;
    const auto ct = DestroyToken();
    if (!client->Credentials().HasEmail()) co_return;
    if (co_await UiHelper::RequestConfirmation(TextsOf(_unlinkEmailConfirmation), UiHelper::Safe::Cancel, ct))
        co_await UiHelper::Attempt(WhileLoading(client->DisconnectEmail(ct)));
}

// Nothing is left to log out of where the account is gone.
static Task<> DeleteAndLeave(Ref<GameServerClient> client) {
    // Has to come first: if it throws, the lines below are skipped and the player keeps both
    // session and login token.
    co_await client->DeleteAccount();
    const auto logout = client->LogoutAll();
    // Waits for the end of the logout and marks it observed, as its result no longer matters here.
    // The token goes last, once the logout is over.
    co_await logout.Ended();
    logout.MarkObserved();
    client->DeleteLoginToken();
}

Task<> UiAccountSettings::DeleteAccount() {
    const auto client = _gameServerClient;
    const auto ct = DestroyToken();
    const auto headerBar = HeaderBar::Instance()->HideScope();
    // Two questions in a row: the second, in the error theme, appears only if the first was
    // confirmed, and refusing either leaves the account as it is.
    if (co_await UiHelper::RequestConfirmation(TextsOf(_deleteAccountConfirmation, *_deleteAccountButton),
                                               UiHelper::Safe::Cancel, ct) &&
        co_await UiHelper::RequestConfirmation(TextsOf(_lastWarningAccountDeletion, *_deleteAccountButton),
                                               UiHelper::Safe::Cancel, Theme::Error, ct))
        if (co_await UiHelper::Attempt(WhileLoading(DeleteAndLeave(client)))) RestartRequired();
}

Task<> UiAccountSettings::Logout() {
    const auto client = _gameServerClient;
    const auto ct = DestroyToken();
    // Only a guest is asked, and a refusal ends here. Players with another login go straight to
    // the logout.
    if (client->Credentials().GuestAccessOnly() &&
        !co_await UiHelper::RequestConfirmation({.Body = TextOf(_guestLogoutWarning), .Ok = _logoutButton->Text()},
                                                UiHelper::Safe::Cancel, Theme::Warning, ct))
        co_return;
    // A failed logout raises nothing, so the page stays open with its client.
    if (co_await UiHelper::Attempt(WhileLoading(client->Logout(ct)))) RestartRequired();
}
