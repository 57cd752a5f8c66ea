/*
 * Sends JSON calls one after another or side by side, ordered by the tickets in _requestTickets.
 * SendAsync takes a ticket, SendAndParse waits until it is ready, Transfer sends and repeats, and
 * EndCall gives up the ticket and lets the next one start. EndCall must run for each ticket taken,
 * or a serial client would stand still. Uploads take no ticket but raise the same events.
 */
#include "gamedata/rest/RestApiClient.h"

#include <algorithm>
#include <iterator>

#include "engine/core/Waits.h"
#include "foundation/CancelOnDisposeCts.h"

static bool IsOfKind(const std::exception_ptr& failure, HttpError::Kind kind) {
    if (!failure) return false;
    try {
        std::rethrow_exception(failure);
    } catch (const HttpError& error) {
        return error.kind == kind;
    } catch (...) {
        return false;
    }
}

RestApiClient::RestApiClient(std::string apiEndpoint, std::shared_ptr<IRestApiResponseParser> responseParser,
                             bool allowConcurrentRequests)
    : _responseParser(responseParser ? std::move(responseParser) : std::make_shared<RestApiJsonResponseParser>()),
      _allowConcurrentRequests(allowConcurrentRequests),
      _apiEndpoint(std::move(apiEndpoint)) {
    SetHeader("Accept", "application/json");
}

void RestApiClient::SetHeader(std::string name, std::string value) {
    _httpClient.DefaultHeaders.Set(std::move(name), std::move(value));
}

void RestApiClient::SetAuthorization(const std::string& schema, const std::string& token) {
    SetHeader("Authorization", schema + " " + token);
}

// A base ending in "api" and the action "/cars/7" join as "api/cars/7"; both sides or neither may
// bring the slash.
std::string RestApiClient::JoinBaseAndAction(std::string baseUrl, std::string_view actionUrl) {
    if (!baseUrl.ends_with('/')) baseUrl += '/';
    if (actionUrl.starts_with('/')) actionUrl.remove_prefix(1);
    return baseUrl.append(actionUrl);
}

RestApiClient::Ticket RestApiClient::TakeTicket() {
    const auto ticket = std::make_shared<RequestTicket>();
    _requestTickets.push_back(ticket);
    if (_requestTickets.size() == 1 || _allowConcurrentRequests) ticket->State = RequestTicketState::ReadyToStart;
    return ticket;
}

Task<> RestApiClient::SendAsync(std::string method, std::string actionUrl, std::optional<std::string> requestData,
                                const TypeTable& type, RestApiResponse& response, CancelToken ct, HttpHeaders headers) {
    HttpRequest request{
        .method = std::move(method), .url = JoinBaseAndAction(_apiEndpoint, actionUrl), .headers = std::move(headers)};
    if (requestData) request.body = HttpBody::Of(std::move(*requestData), "application/json");
    const auto ticket = TakeTicket();
    const auto call = SendAndParse(std::move(request), type, response, std::move(ct), ticket);
    // Ended does not throw, so the ticket is given up after a failure too; the last co_await then
    // passes the failure to the caller.
    co_await call.Ended();
    EndCall(ticket, call.Failure());
    co_await call;
}

Task<> RestApiClient::SendAndParse(HttpRequest request, const TypeTable& type, RestApiResponse& response,
                                   CancelToken ct, Ticket ticket) {
    if (OnRequestStarted) OnRequestStarted();
    const auto end = CancelOnDisposeCts::Create(ct, DestroyToken());
    co_await WaitUntil([ticket] { return ticket->State == RequestTicketState::ReadyToStart || ticket->Failure; },
                       end.Token());
    if (ticket->Failure) std::rethrow_exception(ticket->Failure);
    ticket->State = RequestTicketState::Working;
    constexpr double shortTime = 5;  // seconds
    // With a Timeout of 30 this call gets 5 seconds, with 3 it gets 3.
    if (ticket->HasWaitedLong) request.timeout = std::min(shortTime, _httpClient.Timeout);
    auto answer = co_await Transfer(std::move(request), end.Token());
    co_await _responseParser->Parse(std::move(answer), type, response);
}

Task<HttpResponse> RestApiClient::Transfer(HttpRequest request, CancelToken ct) {
    constexpr double pauses[] = {0, 1, 2};  // seconds
    std::exception_ptr broken;              // an earlier try, of which the server may have heard
    const double longest = request.timeout.value_or(_httpClient.Timeout), begin = Time::RealNow();
    for (std::size_t tries = 0;; ++tries) {
        // Pauses count too: of 30 seconds, a try that begins after 12 gets 18. The floor of 0.1
        // keeps the value above zero.
        if (longest > 0)
            request.timeout = std::max(longest - (Time::RealNow() - begin), 0.1);  // for all tries together
        const auto answer = _httpClient.Send(request, ct);
        co_await answer.Ended();
        answer.MarkObserved();
        const auto failure = answer.Failure();
        // NotConnected alone would say that the server never heard of the call, but an earlier try
        // may have reached it, so that earlier failure is reported.
        if (broken && IsOfKind(failure, HttpError::Kind::NotConnected)) std::rethrow_exception(broken);
        // With repeats on, up to four tries are made, with pauses of 0, 1 and 2 seconds between
        // them; the check also keeps the index inside the array.
        const bool isLast = !_repeatsBrokenCalls || tries == std::size(pauses);
        if (isLast || !IsOfKind(failure, HttpError::Kind::Failed)) co_return co_await answer;
        broken = failure;
        if (pauses[tries] > 0) co_await Delay(pauses[tries], Clock::Unscaled, ct);
    }
}

void RestApiClient::EndCall(const Ticket& ticket, const std::exception_ptr& failure) {
    struct Release {
        RestApiClient& client;
        const Ticket& ticket;
        ~Release() {
            ticket->State = RequestTicketState::Done;
            auto& tickets = client._requestTickets;
            std::erase(tickets, ticket);
            // The front may still be working when a queued call behind it was cancelled; then
            // nobody is promoted.
            if (!tickets.empty() && tickets.front()->State == RequestTicketState::Queued)
                tickets.front()->State = RequestTicketState::ReadyToStart;
        }
    };
    const Release release{*this, ticket};  // whatever the handler does, the next call gets its turn
    // Say A times out with B and C waiting: both are marked, and B tries with the short limit. If
    // B times out too, C fails without being sent, while a D that joined after A ended is only
    // marked now. The check on ticket->Failure keeps C from handing on a failure that it
    // inherited.
    if (!ticket->Failure && IsOfKind(failure, HttpError::Kind::TimedOut))
        for (const auto& waiting : _requestTickets)
            if (waiting->State == RequestTicketState::Queued) {
                if (ticket->HasWaitedLong && waiting->HasWaitedLong) waiting->Failure = failure;
                waiting->HasWaitedLong = true;
            }
    if (OnRequestEnded && IsAlive()) OnRequestEnded();
}

Task<HttpResponse> RestApiClient::Upload(std::string url, std::string file, CancelToken ct) {
    if (OnRequestStarted) OnRequestStarted();
    const auto end = CancelOnDisposeCts::Create(ct, DestroyToken());
    const auto call = _httpClient.Send(
        {.method = "POST", .url = std::move(url), .body = HttpBody::FormFile(std::move(file), "file")}, end.Token());
    co_await call.Ended();
    if (OnRequestEnded && IsAlive()) OnRequestEnded();
    auto response = co_await call;
    // A status that is no success ends the upload here, so UploadAsync gives only successful
    // answers to the parser.
    if (!response.IsSuccess()) throw std::runtime_error("There was a problem uploading a file.");
    co_return response;
}
