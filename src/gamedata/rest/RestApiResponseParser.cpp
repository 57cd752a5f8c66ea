#include "gamedata/rest/RestApiResponseParser.h"

#include "foundation/StringUtility.h"
#include "gamedata/json/JsonSerialisation.h"

// Proxies and broken servers answer with pages of their own, or with nothing: then the status is all there is to tell.
static RestApiException ExceptionOf(const HttpResponse& response) {
    RestApiErrorResponse error;
    try {
        error = JsonSerialisation::Deserialize<RestApiErrorResponse>(response.body);
    } catch (const std::exception&) {
    }
    if (error.StatusCode == HttpStatusCode{}) error.StatusCode = response.status;
    if (error.Error.empty()) error.Error = ToString(response.status);
    return {error.Error, error.Message, error.StatusCode};
}

Task<> RestApiJsonResponseParser::Parse(HttpResponse response, const TypeTable& type, RestApiResponse& result) {
    if (!response.IsSuccess()) throw ExceptionOf(response);
    if (!StringUtility::IsBlank(response.body))
        JsonSerialisation::Deserialize(type, dynamic_cast<void*>(&result), response.body);
    co_return;
}
