#include "localserver/calls/Registration.h"

#include "localserver/accounts/NameCheck.h"
#include "localserver/calls/Failures.h"
#include "localserver/progress/NewPlayer.h"
#include "localserver/progress/SeededPlayer.h"

RegisterLoginResponse Register(Visitor& visitor, const std::string& username, Language language,
                               const std::string& email) {
    auto& service = visitor.service;
    if (!service.newcomers.Of(visitor.http.machine).Take(visitor.now))
        throw BadCall("Too many new players.", HttpStatusCode::TooManyRequests);
    RefuseIf(NameCheck::WhyNot(username, service.accounts));
    const auto record = service.accounts.Create(username, language, email);
    auto progress = NewPlayer(visitor.now);
    Caller player{visitor, record, progress};
    if (service.options.seedsAccounts) SeededPlayer::Make(player);
    service.progress.Write(record.account.Id, progress);
    RegisterLoginResponse response;
    response.Token = service.accounts.IssueToken(record);
    return response;
}
