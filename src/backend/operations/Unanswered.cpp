// Changes whose answers never came. The server may have made them or not.
#include "backend/GameServerClient.h"
#include "engine/core/FailureCause.h"
#include "engine/core/Waits.h"

// Whoever wishes the same again before the game knows better repeats the call: the server does it once.
std::string GameServerClient::IdFor(const std::string& wish, std::string id) const {
    const auto found = _unanswered.find(wish);
    return found == _unanswered.end() ? std::move(id) : found->second;
}

// Who hears that a call has failed finds what came of it. Where the server is away for longer, that follows.
Task<> GameServerClient::Settle(std::string wish, std::string id, std::exception_ptr failure) {
    if (!IsDueTo<HttpError>(failure)) {
        _unanswered.erase(wish);
        co_return;
    }
    _unanswered[wish] = id;
    constexpr double longestWait = 3;
    const auto catchingUp = CatchUp(this);
    co_await WhenAny(catchingUp, Delay(longestWait, Clock::Real));
    catchingUp.MarkObserved();
}

Task<> GameServerClient::CatchUp(Ref<GameServerClient> client) {
    const auto known = client->_unanswered;
    const auto ask = [&](auto call) { return client->_gameServerTransport->Send(std::move(call)); };
    const auto isPlaying = [&] { return client && client->HasSession(); };
    if (!isPlaying()) co_return;
    const auto account = co_await ask(Operations::GetAccount());
    if (!isPlaying()) co_return;
    const auto credentials = co_await ask(Operations::GetCredentials());
    if (!isPlaying()) co_return;
    const auto mails = co_await ask(Operations::GetAllMail());
    if (!isPlaying()) co_return;
    const auto progress = co_await ask(Operations::GetGameData());
    if (!isPlaying()) co_return;
    client->Account().SetData(account.Account);
    client->Credentials().SetData(credentials.Credentials);
    client->Mailbox().SetMailList(mails.Mails);
    client->GameData().SetData(progress.GameData);
    std::erase_if(client->_unanswered, [&](const auto& call) { return known.contains(call.first); });
}

// What was counted cannot be told from how things stand: it stays the same report until somebody has heard it.
Task<> GameServerClient::ReportTrackablesProgress(std::vector<TrackableProgress> trackableProgresses, CancelToken ct) {
    const auto report = [](this auto, Ref<GameServerClient> client, ServerCall<GameDataUpdateResponse> call,
                           CancelToken ct) -> Task<> {
        constexpr double pause = 5;
        while (true) {
            const auto answer = client->Send(call, ct);
            co_await answer.Ended();
            if (!IsDueTo<HttpError>(answer.Failure())) co_return void(co_await answer);
            answer.MarkObserved();
            co_await Delay(pause, Clock::Unscaled, ct);
            if (!client) co_return;
        }
    };
    return report(this, Operations::ReportTrackablesProgress({std::move(trackableProgresses)}), std::move(ct));
}
