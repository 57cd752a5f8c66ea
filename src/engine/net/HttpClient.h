// Talks HTTP while the game goes on. Requests leave at once; tasks end on the main thread.
#pragma once
#include "engine/core/Task.h"
#include "engine/net/HttpMessage.h"

class HttpClient {
public:
    HttpHeaders DefaultHeaders;  // for every request that does not bring its own of the same name
    double Timeout = 100;        // seconds, 0 for none

    HttpClient() = default;
    HttpClient(const HttpClient&) = delete;
    ~HttpClient();  // what is still on its way ends as cancelled

    // Ends with an answer of any status, or fails with HttpError.
    Task<HttpResponse> Send(HttpRequest request, CancelToken token = {});

private:
    CancelSource _end;
};
