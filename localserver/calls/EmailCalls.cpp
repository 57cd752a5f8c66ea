// Registering, signing in and connecting by e-mail. Each takes two calls: the first mails a code, the second brings it.
// A right code stays good until the call has done what it was for, so that somebody whose name is taken tries another.
#include "localserver/calls/Calls.h"
#include "localserver/calls/Registration.h"

// In content/definitions/texts/errors.json.
static constexpr std::string_view EmailTaken = "email_taken";

// An address of the wrong form is turned away before a code is issued. An empty code means that
// none was granted, and the player reads that there were too many. Where the options hold no way
// to mail, the code is issued all the same and the call succeeds.
static void MailCode(Visitor& visitor, const std::string& email) {
    if (!EmailCodes::IsAddress(email)) throw BadCall("That is no e-mail address.");
    const auto code = visitor.service.codes.Issue(email, visitor.http.machine, visitor.now);
    if (code.empty()) throw Refused({Refusal::TooManyCodes});
    if (const auto& mail = visitor.service.options.mailCode) mail(email, code, visitor.http.machine);
}

// Looks at the code without using it up. Callers forget it themselves as their last change, so a
// refusal in between leaves it usable.
static void CheckCode(Visitor& visitor, const std::string& email, const std::string& code) {
    if (!visitor.service.codes.IsRight(email, code, visitor.http.machine, visitor.now))
        throw Refused({Refusal::InvalidCode});
}

// Asked in both steps of registering and connecting, because somebody else may take the address
// between the mail and the second call.
static void CheckIsFree(Visitor& visitor, const std::string& email) {
    if (visitor.service.accounts.FindByEmail(email)) throw Refused({EmailTaken});
}

// The tokens from before stay good: whoever misses this answer has no other.
template<class TResponse>
static TResponse ChangeEmail(Caller& caller, const std::string& email) {
    auto& accounts = caller.service.accounts;
    // The record is changed and saved first, so that the token and the credentials below are made
    // from the new state.
    caller.record.email = email;
    accounts.Save(caller.record);
    // An empty address is how disconnecting arrives here. The marking comes before the new token
    // is issued, which therefore is not among those marked.
    if (email.empty()) accounts.MarkTokensInsecure(caller.Id());
    TResponse response;
    response.Token = accounts.IssueToken(caller.record);
    response.Credentials = caller.record.Credentials();
    return response;
}

void AddEmailCalls(CallTable& table) {
    table.Add(Operations::ValidateEmail, [](Visitor& visitor, const Requests::EmailAddress& request) {
        ValidateEmailResponse response;
        response.ValidationResult.ValidFormat = EmailCodes::IsAddress(request.Email);
        // Both answers are given on their own: an address is looked up even where its form is
        // wrong.
        response.ValidationResult.InUse = visitor.service.accounts.FindByEmail(request.Email).has_value();
        return response;
    });

    table.Add(Operations::InitiateRegisterWithEmail, [](Visitor& visitor, const Requests::EmailAddress& request) {
        CheckIsFree(visitor, request.Email);
        MailCode(visitor, request.Email);
    });
    table.Add(Operations::CompleteRegisterWithEmail, [](Visitor& visitor, const Requests::EmailRegistration& request) {
        CheckCode(visitor, request.Email, request.Code);
        CheckIsFree(visitor, request.Email);
        auto response = Register(visitor, request.Username, request.Language, request.Email);
        // Reached only where Register has not thrown.
        visitor.service.codes.Forget(request.Email, visitor.http.machine);
        return response;
    });

    table.Add(Operations::InitiateLoginWithEmail, [](Visitor& visitor, const Requests::EmailAddress& request) {
        InitiateLoginWithEmailResponse response;
        // An unknown address is no error here. The answer says that no account was found, and no
        // code is mailed.
        response.AccountFound = visitor.service.accounts.FindByEmail(request.Email).has_value();
        if (response.AccountFound) MailCode(visitor, request.Email);
        return response;
    });
    table.Add(Operations::CompleteLoginWithEmail, [](Visitor& visitor, const Requests::EmailCode& request) {
        CheckCode(visitor, request.Email, request.Code);
        const auto record = visitor.service.accounts.FindByEmail(request.Email);
        // The account may have lost this address since the code was mailed. That reads like a
        // wrong code.
        if (!record) throw Refused({Refusal::InvalidCode});
        visitor.service.codes.Forget(request.Email, visitor.http.machine);
        RegisterLoginResponse response;
        response.Token = visitor.service.accounts.IssueToken(*record);
        return response;
    });

    // A Caller serves as a Visitor too, so players who are signed in share the helpers with those
    // who are not yet.
    table.Add(Operations::InitiateConnectEmail, [](Caller& caller, const Requests::EmailAddress& request) {
        CheckIsFree(caller, request.Email);
        MailCode(caller, request.Email);
    });
    table.Add(Operations::CompleteConnectEmail, [](Caller& caller, const Requests::EmailCode& request) {
        CheckCode(caller, request.Email, request.Code);
        CheckIsFree(caller, request.Email);
        auto response = ChangeEmail<CompleteConnectEmailResponse>(caller, request.Email);
        caller.service.codes.Forget(request.Email, caller.http.machine);
        return response;
    });
    // No code is needed to let go of an address. The answer brings a new token and the credentials
    // that are left.
    table.Add(Operations::DisconnectEmail,
              [](Caller& caller) { return ChangeEmail<DisconnectEmailResponse>(caller, ""); });
}
