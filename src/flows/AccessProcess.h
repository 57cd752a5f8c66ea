// Signs the player in and starts the session: by the login that this device keeps, or else by a new one, as a guest or
// with an e-mail address. When it ends, the client holds a running session with all its models.
#pragma once
#include "app/EnvironmentSetupBackgroundScreen.h"
#include "realtime/SessionClients.h"

class AccessProcess final : public Component, public IRuntimeDestroyOnDispose {
public:
    // The background is the one that the start shows; it is away while the player chooses how to sign in. Only failures
    // that a new run must deal with come out, and leave the login as it was.
    static Task<Owned<SessionClients>> Run(Ref<EnvironmentSetupBackgroundScreen> backgroundScreen,
                                           Ref<GameServerClient> gameServerClient, CancelToken ct = {});

    static inline bool HasReadThatLoginIsUnknown = false;  // it ended the run before: it is not told again

    struct Localizations {
        Ref<LocalizedString> Authenticating, LoadingAccountData, Verifying, LoggingIn, Registering;  // while it waits
        Ref<LocalizedString> Login, Register;
        Ref<LocalizedString> NeedToRegisterTitle, NeedToRegisterBody;
        Ref<LocalizedString> LoginUnknown, LoginsDamaged;
        FIELDS(Localizations, Authenticating, LoadingAccountData, Verifying, LoggingIn, Registering, Login, Register,
               NeedToRegisterTitle, NeedToRegisterBody, LoginUnknown, LoginsDamaged)
    };
    FIELDS(AccessProcess, _localizations)

private:
    Task<Owned<SessionClients>> DoRun(Ref<EnvironmentSetupBackgroundScreen> backgroundScreen,
                                      Ref<GameServerClient> gameServerClient, CancelToken ct);
    Task<bool> ValidateExistingSessionIfAny(CancelToken ct);
    Task<> TellWhyLoginIsNoUse(CancelToken ct);
    Task<Owned<SessionClients>> StartSession(CancelToken ct);

    // Ends when the player has a login. The others answer whether they brought one, or the player went back.
    Task<> GainAccess(CancelToken ct);
    Task<bool> TryRegisterAsGuest(CancelToken ct);
    Task<bool> TryRegisterWithEmail(std::string prefilledEmail, std::string prefilledUsername, CancelToken ct);
    Task<bool> TryVerifyCodeForEmailRegistration(std::string email, std::string username, int attempt, CancelToken ct);
    Task<bool> TryLoginWithEmail(CancelToken ct);
    Task<bool> TryVerifyCodeForEmailLogin(std::string email, CancelToken ct);

    Localizations _localizations;
    Ref<GameServerClient> _gameServerClient;
};
