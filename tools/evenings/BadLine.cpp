#include "tools/evenings/BadLine.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/net/CurlTransfer.h"

static constexpr double Latency = 0.03, LongDelay = 8;  // seconds

static BadLine::Outcome Break(HttpError::Kind kind, const char* why) {
    return {{}, std::make_exception_ptr(HttpError(kind, why))};
}

int BadLine::Start(HttpRequest request, double timeout, HttpTransfers::Ended ended) {
    _transfers.push_back({++_last, std::move(request), timeout, std::move(ended)});
    return _last;
}

// One that has left does its work all the same.
void BadLine::Cancel(int transfer) {
    std::erase_if(_transfers, [&](const Transfer& one) { return one.number == transfer; });
}

void BadLine::RunFrame() {
    for (auto& transfer : _transfers) {
        if (!transfer.outcome) Carry(transfer);
        if (Time::RealNow() >= transfer.arrives) PostToMain([this, number = transfer.number] { HandOver(number); });
    }
}

void BadLine::HandOver(int number) {
    const auto found = std::ranges::find(_transfers, number, &Transfer::number);
    if (found == _transfers.end()) return;
    const auto transfer = std::move(*found);
    _transfers.erase(found);
    transfer.ended(transfer.outcome->response, transfer.outcome->failure);
}

void BadLine::Carry(Transfer& transfer) {
    const auto& request = transfer.request;
    transfer.arrives = Time::RealNow() + Latency;
    const auto trouble = _untilThen-- > 0 ? Trouble::None : std::exchange(_coming, Trouble::None);
    switch (trouble) {
        case Trouble::RequestLost:
            transfer.outcome = Break(HttpError::Kind::Failed, "The connection broke");
            return;
        case Trouble::ServerLost:
            RestartServer();
            transfer.outcome = Break(HttpError::Kind::NotConnected, "Nobody listens there");
            return;
        default:
            transfer.outcome = AskServer(request);
    }
    switch (trouble) {
        case Trouble::AnswerLost:
            transfer.outcome = Break(HttpError::Kind::Failed, "The connection broke");
            break;
        case Trouble::Silence:
            transfer.arrives += transfer.timeout;
            transfer.outcome = Break(HttpError::Kind::TimedOut, "No answer came");
            break;
        case Trouble::Delay:
            transfer.arrives += LongDelay;
            break;
        case Trouble::SentTwice:
            transfer.outcome = AskServer(request);
            break;
        case Trouble::ServerLostAfter:
            RestartServer();
            transfer.outcome = Break(HttpError::Kind::Failed, "The connection broke");
            break;
        default:
            break;
    }
}

BadLine::Outcome BadLine::AskServer(const HttpRequest& request) {
    auto outcome = Exchange(request);
    if (OnDone && !outcome.failure) OnDone(request);
    return outcome;
}

BadLine::Outcome BadLine::Exchange(HttpRequest request) {
    constexpr double longest = 60;
    CurlTransfer transfer(std::move(request), longest, {});
    const auto failure = transfer.Finish(curl_easy_perform(transfer.Handle()));
    return {std::move(transfer.Response), failure};
}
