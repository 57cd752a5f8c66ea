// Changes whose answers never came. The server may have made them or not.
#include "backend/GameServerClient.h"
#include "engine/core/FailureCause.h"
#include "engine/core/Waits.h"
#include "foundation/CancelOnDisposeCts.h"

// A silent server keeps nobody longer than that.
static Task<> WaitBrieflyWhile(std::function<bool()> holds, CancelToken ct) {
    constexpr double longest = 3;  // seconds
    const auto waits = CancelOnDisposeCts::Create(ct);
    co_await WhenAny(WaitWhile(std::move(holds), waits.Token()), Delay(longest, Clock::Real, waits.Token()));
    ThrowIfCancelled(ct);
}

Task<> GameServerClient::AwaitAnswers(CancelToken ct) {
    return WaitBrieflyWhile([client = Ref(this)] { return client && client->_unanswered.IsAnyAwaited(); }, ct);
}

void GameServerClient::Begin(UnansweredCalls::Call& call) {
    // What the player may do follows from what they have done: the server hears of that first.
    if (call.Queue == Queue::Serial && call.Keep != Keep::Call) SendReports();
    _unanswered.Begin(call);
}

// The server, or what stands before it. What it should have heard it can still hear.
static bool HasTroubleOfItsOwn(const std::exception_ptr& failure) {
    if (!failure) return false;
    try {
        std::rethrow_exception(failure);
    } catch (const RestApiException& error) {
        using enum HttpStatusCode;
        constexpr HttpStatusCode troubles[] = {BadGateway, ServiceUnavailable, GatewayTimeout, InsufficientStorage};
        return std::ranges::find(troubles, error.StatusCode) != std::end(troubles);
    } catch (...) {
        return false;
    }
}

// Who hears that a call has failed finds what came of it. Where the server is away for longer, that follows.
Task<> GameServerClient::Settle(UnansweredCalls::Call call, std::exception_ptr failure) {
    const bool isAnswered = !IsDueTo<HttpError>(failure) && !IsDueTo<Cancelled>(failure);
    const bool isReport = call.Keep == Keep::Call;
    _unanswered.End(call, isAnswered && !(isReport && HasTroubleOfItsOwn(failure)));
    if (isAnswered || isReport || !HasSession()) co_return;
    ++_lostAnswers;
    CatchUp(this).MarkObserved();
    co_await WaitBrieflyWhile([client = Ref(this)] { return client && client->IsBehind(); }, {});
}

// One at a time. What gets lost meanwhile is looked for, too.
Task<> GameServerClient::CatchUp(Ref<GameServerClient> client) {
    if (std::exchange(client->_isCatchingUp, true)) co_return;
    const Scope ends([client] {
        if (client) client->_isCatchingUp = false;
    });
    const auto player = client->PlayerId();
    const auto isPlaying = [&] { return client && client->HasSession() && client->PlayerId() == player; };
    const auto ask = [&](auto call) { return client->_gameServerTransport->Send(std::move(call)); };
    while (isPlaying() && client->IsBehind()) {
        const int losses = client->_lostAnswers;
        const auto unanswered = client->_unanswered.Of(player);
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
        client->_unanswered.Forget(unanswered);
        client->_seenLosses = losses;
    }
}

// Nobody needs to wait for it. Until the server has heard it, what is counted goes into the next report.
Task<> GameServerClient::ReportTrackablesProgress(std::vector<TrackableProgress> trackableProgresses, CancelToken ct) {
    const auto report = [](this auto, Ref<GameServerClient> client, ServerCall<GameDataUpdateResponse> call,
                           CancelToken ct) -> Task<> {
        const auto answer = client->Send(call, ct);
        co_await answer.Ended();
        const auto isKept = [=] { return client && client->_unanswered.Knows(call.id); };
        if (!isKept()) co_return void(co_await answer);
        answer.MarkObserved();
        co_await WaitWhile(isKept, ct);
    };
    return report(this, Operations::ReportTrackablesProgress({std::move(trackableProgresses)}), std::move(ct));
}
