// Turns an HTTP answer into the response that a call promised, or fails the call.
#pragma once
#include "engine/core/Task.h"
#include "engine/net/HttpMessage.h"
#include "gamedata/rest/RestApiResponse.h"

class IRestApiResponseParser {
public:
    virtual ~IRestApiResponseParser() = default;

    template<std::derived_from<RestApiResponse> TResponse>
    Task<TResponse> ParseResponse(HttpResponse response) {
        TResponse result;
        co_await Parse(std::move(response), TableOf<TResponse>(), result);
        co_return std::move(result);
    }

    // The type describes the result, which stays until the task ends.
    virtual Task<> Parse(HttpResponse response, const TypeTable& type, RestApiResponse& result) = 0;
};

// JSON, with errors as RestApiErrorResponse. An empty answer to a call that succeeded leaves the response as it is
// made.
class RestApiJsonResponseParser : public IRestApiResponseParser {
public:
    Task<> Parse(HttpResponse response, const TypeTable& type, RestApiResponse& result) override;
};
