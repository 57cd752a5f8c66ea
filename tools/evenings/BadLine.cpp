/*
 * Stands in for the network: Start queues a request, RunFrame carries it to the server and blocks
 * until the outcome is known, and HandOver gives that to the game once its time of arrival has
 * come. Strike arms a single trouble, which Carry takes up for the request whose turn it is and
 * turns into a lost request, a lost or late answer or a restart of the server. OnDone runs when
 * the server has answered, OnAnswered just before the game is told.
 */
#include "tools/evenings/BadLine.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "engine/net/CurlTransfer.h"

static constexpr double Latency = 0.03, LongDelay = 8;  // seconds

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
        // Posted instead of called, because the game's callback may start or cancel transfers
        // while this loop walks the list. The number goes along, not the transfer: one cancelled
        // in between is simply not found.
        if (Time::RealNow() >= transfer.arrives) PostToMain([this, number = transfer.number] { HandOver(number); });
    }
}

void BadLine::HandOver(int number) {
    const auto found = std::ranges::find(_transfers, number, &Transfer::number);
    if (found == _transfers.end()) return;
    // Taken out of the list before anybody is told, so that the callbacks may change the list as
    // they like.
    const auto transfer = std::move(*found);
    _transfers.erase(found);
    if (OnAnswered && !transfer.outcome->failure) OnAnswered(transfer.request);
    transfer.ended(transfer.outcome->response, transfer.outcome->failure);
}

void BadLine::Carry(Transfer& transfer) {
    // After Strike(trouble, 2) the count is 2, then 1, and both requests leave unharmed; the third
    // finds 0 and takes the trouble. The exchange puts None back, so it strikes once, and
    // HasStruck turns true.
    const auto trouble = _untilThen-- > 0 ? Trouble::None : std::exchange(_coming, Trouble::None);
    const auto breakOff = [&](HttpError::Kind kind, const char* why) {
        transfer.outcome = Outcome{{}, std::make_exception_ptr(HttpError(kind, why))};
    };
    transfer.arrives = Time::RealNow() + Latency;
    if (trouble == Trouble::RequestLost) return breakOff(HttpError::Kind::Failed, "The connection broke");
    if (trouble == Trouble::ServerLost) {
        RestartServer();
        return breakOff(HttpError::Kind::NotConnected, "Nobody listens there");
    }

    auto request = transfer.request;
    if (trouble == Trouble::Outage) _outageEnds = Time::RealNow() + LengthOfOutage;
    // In an outage this holds for every request until it ends, not only for the one that began it.
    const bool losesAnswer = trouble == Trouble::AnswerLost || trouble == Trouble::Silence ||
                             trouble == Trouble::ServerLostAfter || Time::RealNow() < _outageEnds;
    // An answer that counts as lost must not leave a file behind either.
    if (losesAnswer) request.toFile.clear();
    transfer.outcome = AskServer(request);
    // The game gets the outcome of the second sending, though OnDone has run for both.
    if (trouble == Trouble::SentTwice) transfer.outcome = AskServer(request);
    if (trouble == Trouble::Delay) transfer.arrives += LongDelay;
    if (trouble == Trouble::ServerLostAfter) RestartServer();
    if (losesAnswer) breakOff(HttpError::Kind::Failed, "The connection broke");
    // Silence is among the lost answers, so this replaces the failure set just above. With a
    // timeout of 10 seconds it arrives after 10.03.
    if (trouble == Trouble::Silence) {
        transfer.arrives += transfer.timeout;
        breakOff(HttpError::Kind::TimedOut, "No answer came");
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
    // Blocks until curl is through. The response is moved out only after Finish has had the
    // result.
    const auto failure = transfer.Finish(curl_easy_perform(transfer.Handle()));
    return {std::move(transfer.Response), failure};
}
