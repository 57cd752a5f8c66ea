// The player's name and login, and all that can be done with the account.
#pragma once
#include "backend/GameServerClient.h"
#include "flows/settings/UiLinkedAccountDisplay.h"
#include "shell/UsernameDisplay.h"
#include "ui/Dialog.h"
#include "ui/QvrCurrencyButton.h"

class UiAccountSettings final : public Component {
public:
    // Needed before any button is pressed. It may be called again with another client, because it
    // cleans up first.
    void Setup(Ref<GameServerClient> gameServerClient);
    // Ends both subscriptions and lets go of the client. From then until the next Setup the
    // actions have nothing to work with.
    void CleanUp();
    // Also raised once the account has been deleted, but not when either attempt fails.
    Event<> RestartRequired;  // the player has logged out

    void Awake() override;
    void OnEnable() override;
    void OnDestroy() override { CleanUp(); }
    FIELDS(UiAccountSettings, _username, _changeUsername, _guestAccountWarningRoots, _emailLinkedAccountDisplay,
           _deleteAccountButton, _logoutButton, _enterNewUsername, _submit, _unlinkEmailConfirmation, _enterEmail,
           _verifying, _deleteAccountConfirmation, _lastWarningAccountDeletion, _guestLogoutWarning,
           _guestAccountWarning)

private:
    void ShowCredentials();
    Task<> ChangeUsername();
    Task<> LinkEmail();
    // Gives the answer of OfferCodes. LinkEmail turns false into an undecided step, not into a
    // cancelled one.
    Task<bool> VerifyEmail(std::string email);
    Task<> UnlinkEmail();
    Task<> DeleteAccount();
    Task<> Logout();

    Ref<UsernameDisplay> _username;
    Ref<QvrCurrencyButton> _changeUsername;
    std::vector<Ref<SceneObject>> _guestAccountWarningRoots;
    Ref<UiLinkedAccountDisplay> _emailLinkedAccountDisplay;
    Ref<QvrButton> _deleteAccountButton, _logoutButton;
    Ref<LocalizedString> _enterNewUsername, _submit, _enterEmail, _verifying, _guestLogoutWarning;
    DialogLocale _unlinkEmailConfirmation, _deleteAccountConfirmation, _lastWarningAccountDeletion,
        _guestAccountWarning;

    // Null before Setup and after CleanUp. The actions take a copy before they first wait.
    Ref<GameServerClient> _gameServerClient;
    // Their handlers capture this, so they must not outlive the component; OnDestroy sees to it
    // through CleanUp.
    Subscription _credentialsChanged, _accountChanged;
};
