// The dialogs in which players type what their account needs. Each checks the text while the player types and answers
// once; what becomes of the answer is the caller's business.
//
//   const auto entered = co_await EnterUsernameDialogBuilder::Create(client).WithPrefilledUsername(name).Show(ct);
//   if (entered.Submit) co_await client->ChangeUsername(entered.Username, ct);
//
// Without Submit the player went back, and the texts are empty.
#pragma once
#include "backend/GameServerClient.h"

struct EnterEmailDialogResult {
    bool Submit = false;
    std::string Email;
};
struct EnterUsernameDialogResult {
    bool Submit = false;
    std::string Username;
};
struct EmailRegisterDialogResult {
    bool Submit = false;
    std::string Email, Username;
};
struct UiVerificationCodeDialogResult {
    bool Submit = false;
    std::string VerificationCode;
};

class EnterEmailDialogBuilder {
public:
    Ref<::GameServerClient> GameServerClient;
    std::string PrefilledEmail;
    std::optional<std::string> Title, SubmitText;  // otherwise the dialog's own

    static EnterEmailDialogBuilder Create(Ref<::GameServerClient> client) { return {client, {}, {}, {}}; }
    EnterEmailDialogBuilder& WithPrefilledEmail(std::string email) { return PrefilledEmail = std::move(email), *this; }
    EnterEmailDialogBuilder& WithTitle(std::string title) { return Title = std::move(title), *this; }
    EnterEmailDialogBuilder& WithSubmitText(std::string text) { return SubmitText = std::move(text), *this; }
    Task<EnterEmailDialogResult> Show(CancelToken ct = {}) const;
};

class EnterUsernameDialogBuilder {
public:
    Ref<::GameServerClient> GameServerClient;
    std::string PrefilledUsername;
    std::optional<std::string> Title, SubmitText;

    static EnterUsernameDialogBuilder Create(Ref<::GameServerClient> client) { return {client, {}, {}, {}}; }
    EnterUsernameDialogBuilder& WithPrefilledUsername(std::string username) {
        return PrefilledUsername = std::move(username), *this;
    }
    EnterUsernameDialogBuilder& WithTitle(std::string title) { return Title = std::move(title), *this; }
    EnterUsernameDialogBuilder& WithSubmitText(std::string text) { return SubmitText = std::move(text), *this; }
    Task<EnterUsernameDialogResult> Show(CancelToken ct = {}) const;
};

class EmailRegisterDialogBuilder {
public:
    Ref<::GameServerClient> GameServerClient;
    std::string PrefilledEmail, PrefilledUsername;

    static EmailRegisterDialogBuilder Create(Ref<::GameServerClient> client) { return {client, {}, {}}; }
    EmailRegisterDialogBuilder& WithPrefilledEmail(std::string email) {
        return PrefilledEmail = std::move(email), *this;
    }
    EmailRegisterDialogBuilder& WithPrefilledUsername(std::string username) {
        return PrefilledUsername = std::move(username), *this;
    }
    Task<EmailRegisterDialogResult> Show(CancelToken ct = {}) const;
};

class VerificationCodeDialogBuilder {
public:
    std::string PrefilledVerificationCode;
    bool IsRefused = false;       // that one: it is not sent again by a press too many
    bool WithHelpButton = false;  // in the place of "try again"

    // A friend's server sends none: it shows the codes to whoever runs it.
    static inline bool CodesComeByMail = true;

    static VerificationCodeDialogBuilder Create() { return {}; }
    VerificationCodeDialogBuilder& WithPrefilledCode(std::string code, bool isRefused = false) {
        return PrefilledVerificationCode = std::move(code), IsRefused = isRefused, *this;
    }
    VerificationCodeDialogBuilder& WithHelp() { return WithHelpButton = true, *this; }
    Task<UiVerificationCodeDialogResult> Show(CancelToken ct = {}) const;
};

// Asks for codes until one is taken, or the player goes back. Behind a failure on the way the code still stands there.
Task<bool> OfferCodes(std::function<Task<>(std::string code)> send, CancelToken ct);
