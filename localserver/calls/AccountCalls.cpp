#include "localserver/accounts/NameCheck.h"
#include "localserver/calls/Calls.h"

static GetAccountResponse AccountOf(const Caller& caller) {
    GetAccountResponse response;
    response.Account = caller.record.account;
    return response;
}

void AddAccountCalls(CallTable& table) {
    table.Add(Operations::GetAccount, AccountOf);
    table.Add(Operations::GetCredentials, [](Caller& caller) {
        GetCredentialsResponse response;
        response.Credentials = caller.record.Credentials();
        return response;
    });
    table.Add(Operations::UpdateLanguage, [](Caller& caller, const Requests::ChangeLanguage& change) {
        caller.record.account.Language = change.Language;
        caller.service.accounts.Save(caller.record);
        return AccountOf(caller);
    });
    table.Add(Operations::DeleteAccount,
              [](Caller& caller) { caller.service.accounts.Delete(caller.record.account.Id); });
    table.Add(Operations::ValidateUsername, [](Visitor& visitor, const Requests::Username& request) {
        ValidateUsernameResponse response;
        response.ValidationResult = NameCheck::Check(request.Username, visitor.service.accounts);
        return response;
    });
    table.Add(Operations::GetGameData, [](Caller& caller) {
        GetGameDataResponse response;
        response.GameData = caller.progress.Data();
        return response;
    });
}
