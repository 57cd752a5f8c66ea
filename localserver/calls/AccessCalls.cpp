#include "localserver/calls/Calls.h"
#include "localserver/calls/Registration.h"
#include "localserver/progress/NewPlayer.h"

void AddAccessCalls(CallTable& table) {
    table.Add(Operations::RegisterAsGuest, [](Visitor& visitor, const Requests::Guest& guest) {
        return Register(visitor, guest.Username, guest.Language, "");
    });
    table.Add(Operations::ValidateLoginToken, [](Visitor& visitor, const Requests::LoginToken& login) {
        ValidateLoginTokenResponse response;
        response.Valid = visitor.service.accounts.FindByToken(login.Token).has_value();
        return response;
    });
    table.Add(Operations::StartNewSession, [](Caller& caller) {
        caller.record.sessionId = Accounts::Secret().substr(0, 32);
        caller.service.accounts.Save(caller.record);
        caller.service.onSessionEnded(caller.Id());
        CatchUpWithContent(caller.progress);
        MendTimes(caller.progress, caller.now);
        caller.service.mails.MendTimes(caller.Id(), caller.now);
        if (caller.service.troubled.erase(caller.Token()))
            caller.service.mails.Send(caller.record.account, MailOccasion::ServiceTrouble, caller.now);
        StartNewSessionResponse response;
        response.SessionId = caller.record.sessionId;
        response.Account = caller.record.account;
        response.GameData = caller.progress.Data();
        response.Credentials = caller.record.Credentials();
        response.MailboxStats = caller.service.mails.Stats(caller.record.account.Id);
        return response;
    });
    table.Add(Operations::ExpireInsecureLoginTokens,
              [](Caller& caller) { caller.service.accounts.ExpireInsecureTokens(caller.Id()); });
    // Also asked with the token of an account that was deleted a moment ago: then nobody is signed in any more.
    table.Add(Operations::LogoutAll, [](Visitor& visitor) {
        auto& accounts = visitor.service.accounts;
        const auto record = accounts.FindByToken(visitor.Token());
        if (!record) return;
        accounts.ExpireTokens(record->account.Id);
        visitor.service.onSessionEnded(record->account.Id);
    });
}
