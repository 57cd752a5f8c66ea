// How the player wants to get in.
#pragma once
#include "foundation/LocalizedString.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"

class AccessMethodSelectScreen final : public AnimatedScreen {
public:
    enum class Result {
        RegisterAsGuest,
        RegisterWithEmail,
        LoginWithEmail,
        RestartGame  // on another server
    };
    static Task<Result> Show(CancelToken ct);

    // Raised by the buttons; Show waits for it through AnswerOf.
    Event<Result> OnMethodSelected;
    FIELDS_OF_DERIVED(AccessMethodSelectScreen, AnimatedScreen, _registerAsGuest, _registerWithEmail, _loginWithEmail,
                      _debugEnvironmentSelect, _registerAsGuestWarning, _registerAsGuestIcon)

private:
    void Setup();
    Task<> ConfirmGuest();

    Ref<QvrButton> _registerAsGuest, _registerWithEmail, _loginWithEmail;
    // May be null: Setup then leaves the choice of a server out.
    Ref<Button> _debugEnvironmentSelect;
    Ref<LocalizedString> _registerAsGuestWarning;
    Ref<Sprite> _registerAsGuestIcon;
    // True while the guest warning is open, so that a second click does not open it twice.
    bool _isConfirming = false;
};
