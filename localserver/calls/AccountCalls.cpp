/*
 * Answers the calls about a player's own account: its data, credentials, language, name and
 * removal, along with push tokens and reports of cheaters. Handlers that take a Caller work on the
 * copy of the account record that came with the call, so a change to it has to be handed to
 * accounts.Save. Progress is different: what the name change costs goes through caller.progress,
 * which CallTable writes after the handler. ValidateUsername takes a Visitor and so answers
 * without a token too.
 */
#include "localserver/accounts/NameCheck.h"
#include "localserver/calls/Calls.h"
#include "localserver/progress/Payments.h"

static GetAccountResponse AccountOf(const Caller& caller) {
    GetAccountResponse response;
    response.Account = caller.record.account;
    return response;
}

// Whoever misses the answer and asks again has the name already.
static ChangeUsernameResponse ChangeUsername(Caller& caller, const Requests::Username& request) {
    auto& account = caller.record.account;
    if (request.Username != account.Username) {
        // The name is judged before the purse, so a name that can't be had is refused for that
        // reason even when the player is short of money.
        RefuseIf(NameCheck::WhyNot(request.Username, caller.service.accounts, caller.Id()));
        const auto& cost = GameDatabase::First<MetagameData>().ChangeUsernameCost;
        if (!caller.Purse().CanAfford(cost)) throw Refused({Refusal::InsufficientFunds});
        Payments::Take(caller.progress, cost, caller.now);
        account.Username = request.Username;
        caller.service.accounts.Save(caller.record);
    }
    ChangeUsernameResponse response;
    response.Account = account;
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
    table.Add(Operations::ChangeUsername, ChangeUsername);
    // Nothing here could reach a device that is not playing, so nothing is kept of how to.
    table.Add(Operations::AddOrUpdatePushToken, [](Caller&, const Requests::SubscribePushToken&) {});
    table.Add(Operations::DeletePushToken, [](Caller&, const Requests::PushToken&) {});
    // When this call is repeated, its token leads to no account any more. RunForPlayer then
    // returns the kept answer instead of refusing the login.
    table.Add(Operations::DeleteAccount,
              [](Caller& caller) { caller.service.accounts.Delete(caller.record.account.Id); });
    table.Add(Operations::ValidateUsername, [](Visitor& visitor, const Requests::Username& request) {
        ValidateUsernameResponse response;
        auto& accounts = visitor.service.accounts;
        // The token is optional here. If it leads to an account, the check learns whose name is
        // being changed; otherwise it gets an empty Uuid.
        const auto record = accounts.FindByToken(visitor.Token());
        response.ValidationResult = NameCheck::Check(request.Username, accounts, record ? record->account.Id : Uuid());
        return response;
    });
    table.Add(Operations::GetGameData, [](Caller& caller) {
        GetGameDataResponse response;
        response.GameData = caller.progress.Data();
        return response;
    });
    table.Add(Operations::GetRealtimeInfo, [](Caller& caller) {
        RealtimeInfoResponse response;
        response.Enabled = true;
        response.SocketIoUrl = caller.BaseUri();
        return response;
    });
    table.Add(Operations::ReportCheater, [](Caller& caller, const Requests::CheatReport& report) {
        const auto accused = caller.service.accounts.Find(report.AccountId);
        if (!accused) throw BadCall("There is no such player.", HttpStatusCode::NotFound);
        // The report ends here: it is told through Say, and the accused's account stays as it was.
        caller.service.Say("{} says that {} cheats", caller.record.account.Username, accused->account.Username);
    });
}
