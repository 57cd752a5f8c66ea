#include "engine/net/HttpClient.h"

#include "engine/net/HttpTransfers.h"

HttpClient::~HttpClient() { _end.request_stop(); }

static Task<HttpResponse> Transfer(HttpRequest request, double timeout, CancelToken token, CancelToken clientGone) {
    ThrowIfCancelled(token);
    const Completion<HttpResponse> done;
    const int transfer = HttpTransfers::Start(std::move(request), timeout,
                                              [done](HttpResponse response, const std::exception_ptr& failure) {
                                                  if (failure)
                                                      done.TryFail(failure);
                                                  else
                                                      done.TrySet(std::move(response));
                                              });
    const auto cancel = [done, transfer] {
        HttpTransfers::Cancel(transfer);
        done.TryCancel();
    };
    const std::stop_callback onCancel(token, cancel), onClientGone(clientGone, cancel);
    co_return co_await done.Get();
}

Task<HttpResponse> HttpClient::Send(HttpRequest request, CancelToken token) {
    HttpHeaders headers = request.headers;
    for (const auto& [name, value] : DefaultHeaders)
        if (!request.headers.Has(name)) headers.Add(name, value);
    request.headers = std::move(headers);
    const double timeout = request.timeout.value_or(Timeout);
    return Transfer(std::move(request), timeout, std::move(token), _end.get_token());
}
