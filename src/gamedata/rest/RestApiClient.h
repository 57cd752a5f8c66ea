// Calls one JSON API. Each call takes a ticket, in the order of the calls. A serial client has one call on the network
// at a time and starts the next when it has ended, however it ended; a concurrent one starts each at once. Where no
// answer comes in time, those behind that call have waited long enough: the next one gets a few seconds to show that
// the server still answers, or else the others fail with it.
//
//   const auto client = MakeOwned<RestApiClient>("https://example.org/api", nullptr, false);
//   const auto car = co_await client->GetAsync<CarResponse>("cars/7", nullptr, ct);
//
// Letting go of the client ends the calls that are in flight as cancelled.
#pragma once
#include "engine/core/Object.h"
#include "engine/net/HttpClient.h"
#include "gamedata/json/JsonSerialisation.h"
#include "gamedata/rest/RestApiResponseParser.h"

class RestApiClient final : public Object {
public:
    std::function<void()> OnRequestStarted, OnRequestEnded;  // a call counts from the moment it is made

    // Without a parser it is RestApiJsonResponseParser.
    RestApiClient(std::string apiEndpoint, std::shared_ptr<IRestApiResponseParser> responseParser,
                  bool allowConcurrentRequests);

    void SetApiEndpoint(std::string apiEndpoint) { _apiEndpoint = std::move(apiEndpoint); }
    const std::string& GetApiEndpoint() const { return _apiEndpoint; }
    void SetAuthorization(const std::string& schema, const std::string& token);
    void ClearAuthorization() { ClearHeader("Authorization"); }
    void SetHeader(std::string name, std::string value);
    void ClearHeader(std::string_view name) { _httpClient.DefaultHeaders.Remove(name); }

    // The request data travels as it is at the call; nullptr sends none.
    template<class TResponse, class TData = std::nullptr_t>
    Task<TResponse> GetAsync(std::string actionUrl, const TData& requestData = {}, CancelToken ct = {}) {
        return SendJsonAsync<TResponse>("GET", std::move(actionUrl), TextOf(requestData), std::move(ct));
    }
    template<class TResponse, class TData = std::nullptr_t>
    Task<TResponse> PostAsync(std::string actionUrl, const TData& requestData = {}, CancelToken ct = {}) {
        return SendJsonAsync<TResponse>("POST", std::move(actionUrl), TextOf(requestData), std::move(ct));
    }
    template<class TResponse, class TData = std::nullptr_t>
    Task<TResponse> PutAsync(std::string actionUrl, const TData& requestData = {}, CancelToken ct = {}) {
        return SendJsonAsync<TResponse>("PUT", std::move(actionUrl), TextOf(requestData), std::move(ct));
    }
    template<class TResponse, class TData = std::nullptr_t>
    Task<TResponse> DeleteAsync(std::string actionUrl, const TData& requestData = {}, CancelToken ct = {}) {
        return SendJsonAsync<TResponse>("DELETE", std::move(actionUrl), TextOf(requestData), std::move(ct));
    }

    // Nobody waits for these; a failure is logged.
    template<class TResponse>
    void Get(std::string actionUrl, std::function<void(TResponse)> onComplete) {
        Detach(GetAsync<TResponse>(std::move(actionUrl)), std::move(onComplete)).Forget();
    }
    template<class TResponse, class TData>
    void Post(std::string actionUrl, const TData& requestData, std::function<void(TResponse)> onComplete) {
        Detach(PostAsync<TResponse>(std::move(actionUrl), requestData), std::move(onComplete)).Forget();
    }

    // The same for a request and a response whose types are known elsewhere: the text is JSON, the table describes the
    // response, which stays until the task ends.
    Task<> SendAsync(std::string method, std::string actionUrl, std::optional<std::string> requestData,
                     const TypeTable& type, RestApiResponse& response, CancelToken ct = {}, HttpHeaders headers = {});

    // Sends a file as a form to an address of its own, past the queue.
    template<class TResponse>
    Task<TResponse> UploadAsync(std::string url, std::string file, CancelToken ct = {}) {
        auto response = co_await Upload(std::move(url), std::move(file), std::move(ct));
        co_return co_await _responseParser->template ParseResponse<TResponse>(std::move(response));
    }

    void SetTimeout(double seconds) { _httpClient.Timeout = seconds; }
    // For servers that do nothing twice: a call whose connection breaks before the answer is there is sent again, for a
    // few seconds.
    void RepeatBrokenCalls() { _repeatsBrokenCalls = true; }

    bool HasRequestsInFlight() const { return GetNumberOfRequestInFlight() > 0; }
    int GetNumberOfRequestInFlight() const { return int(_requestTickets.size()); }

private:
    enum class RequestTicketState { Queued, ReadyToStart, Working, Done };
    struct RequestTicket {
        RequestTicketState State = RequestTicketState::Queued;
        bool HasWaitedLong = false;
        std::exception_ptr Failure{};  // of those before it
    };
    using Ticket = std::shared_ptr<RequestTicket>;

    template<class TData>
    static std::optional<std::string> TextOf(const TData& data) {
        if constexpr (std::is_same_v<TData, std::nullptr_t>)
            return std::nullopt;
        else
            return JsonSerialisation::Serialise(data);
    }
    template<class TResponse>
    static Task<> Detach(Task<TResponse> call, std::function<void(TResponse)> onComplete) {
        auto response = co_await call;
        if (onComplete) onComplete(std::move(response));
    }

    template<class TResponse>
    Task<TResponse> SendJsonAsync(std::string method, std::string actionUrl, std::optional<std::string> requestData,
                                  CancelToken ct) {
        TResponse response;
        co_await SendAsync(std::move(method), std::move(actionUrl), std::move(requestData), TableOf<TResponse>(),
                           response, std::move(ct));
        co_return std::move(response);
    }

    Ticket TakeTicket();
    Task<> SendAndParse(HttpRequest request, const TypeTable& type, RestApiResponse& response, CancelToken ct,
                        Ticket ticket);
    Task<HttpResponse> Transfer(HttpRequest request, CancelToken ct);
    void EndCall(const Ticket& ticket, const std::exception_ptr& failure);
    Task<HttpResponse> Upload(std::string url, std::string file, CancelToken ct);
    static std::string JoinBaseAndAction(std::string baseUrl, std::string_view actionUrl);

    HttpClient _httpClient;
    std::shared_ptr<IRestApiResponseParser> _responseParser;
    bool _allowConcurrentRequests, _repeatsBrokenCalls = false;
    std::string _apiEndpoint;
    std::vector<Ticket> _requestTickets;
};
