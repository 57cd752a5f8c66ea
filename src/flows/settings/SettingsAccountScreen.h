// The account on a screen of its own. It does nothing itself: whoever shows it carries out what the player chose.
#pragma once
#include "backend/GameServerClient.h"
#include "ui/AnimatedScreen.h"
#include "ui/GraphicColorSet.h"
#include "ui/QvrCurrencyButton.h"

class SettingsAccountScreen final : public AnimatedScreen {
public:
    // Back comes from the header's back handler, the others from the buttons.
    enum class Result { Back, Logout, ChangeUsername, ConnectEmail, DeleteAccount };
    static Task<Result> Show(Ref<GameServerClient> gameServerClient, CancelToken ct);

    // Show takes its answer from here, so raising it is what ends the screen.
    Event<Result> OnResult;
    Task<> PreDisposeDestroyAsync() override;
    FIELDS_OF_DERIVED(SettingsAccountScreen, AnimatedScreen, _logout, _deleteAccount, _connectEmail, _changeUsername,
                      _colorSetIfEmailConnected, _colorSetIfEmailNotConnected, _visibleIfEmailConnected,
                      _visibleIfEmailNotConnected, _username, _connectedEmailHint)

private:
    void Setup(Ref<GameServerClient> gameServerClient);
    // Raises OnResult with ChangeUsername unless the approval reports too little currency.
    Task<> AskForChangeOfName(Ref<GameServerClient> gameServerClient);

    Ref<QvrButton> _logout, _deleteAccount, _connectEmail;
    Ref<QvrCurrencyButton> _changeUsername;
    Ref<GraphicColorSet> _colorSetIfEmailConnected, _colorSetIfEmailNotConnected;
    // Setup turns one list on and the other off, by whether the credentials have an e-mail.
    std::vector<Ref<SceneObject>> _visibleIfEmailConnected, _visibleIfEmailNotConnected;
    Ref<Label> _username, _connectedEmailHint;
    // Taken in Setup and disposed in PreDisposeDestroyAsync, after the base class has finished its
    // own part.
    Scope _headerShowRequest;
};
