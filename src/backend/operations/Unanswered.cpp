// Changes whose answers never came. The server may have made them or not.
#include "backend/GameServerClient.h"
#include "backend/QvrRestApiException.h"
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

// The server has not looked at the call: it has trouble of its own, or no longer knows who asks. What it should have
// heard it can still hear, once that player is signed in here again.
static bool IsTurnedAway(const std::exception_ptr& failure) {
    if (!failure) return false;
    try {
        std::rethrow_exception(failure);
    } catch (const RestApiException& error) {
        using enum HttpStatusCode;
        constexpr HttpStatusCode troubles[] = {TooManyRequests, BadGateway, ServiceUnavailable, GatewayTimeout,
                                               InsufficientStorage};
        const auto* refusal = dynamic_cast<const QvrRestApiException*>(&error);
        return (refusal && refusal->RequiresReboot) ||
               std::ranges::find(troubles, error.StatusCode) != std::end(troubles);
    } catch (...) {
        return false;
    }
}

static bool HasNeverLeft(const std::exception_ptr& failure) {
    if (!failure) return false;
    try {
        std::rethrow_exception(failure);
    } catch (const HttpError& error) {
        return error.kind == HttpError::Kind::NotConnected;
    } catch (...) {
        return false;
    }
}

// Who hears that a call has failed finds what came of it. Where the server is away for longer, that follows.
Task<> GameServerClient::Settle(UnansweredCalls::Call call, std::exception_ptr failure) {
    const bool isLost = IsDueTo<HttpError>(failure) || IsDueTo<Cancelled>(failure);
    if (HasNeverLeft(failure))
        _unanswered.EndUnsent(call);
    else
        _unanswered.End(call, !isLost && (call.Keep == Keep::Nothing || !IsTurnedAway(failure)));
    // What it told may be newer than the progress that is on its way.
    if (!isLost && _isCatchingUp && call.Queue == Queue::Concurrent) ++_lostAnswers;
    const bool isReport = call.Keep == Keep::Call;
    if (!isLost || (isReport && call.Queue == Queue::Concurrent) || !HasSession()) co_return;
    ++_lostAnswers;
    CatchUp(this).MarkObserved();
    if (isReport) co_return;  // it is kept: nobody waits for more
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
        // Each is shown at once: by the next answer the player may have changed it.
        const auto account = co_await ask(Operations::GetAccount());
        if (!isPlaying()) co_return;
        client->Account().SetData(account.Account);
        const auto credentials = co_await ask(Operations::GetCredentials());
        if (!isPlaying()) co_return;
        client->Credentials().SetData(credentials.Credentials);
        const auto mails = co_await ask(Operations::GetAllMail());
        if (!isPlaying()) co_return;
        client->Mailbox().SetMailList(mails.Mails);
        const auto progress = co_await ask(Operations::GetGameData());
        if (!isPlaying()) co_return;
        client->GameData().SetData(progress.GameData);
        client->_unanswered.SetSeen(unanswered);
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
