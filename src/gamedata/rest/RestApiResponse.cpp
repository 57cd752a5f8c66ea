/*
 * Gives the error response and the exception one text form, so both print alike: error and status
 * on the first line, message on the second.
 */
#include "gamedata/rest/RestApiResponse.h"

#include <fmt/format.h>

static std::string TextOf(const std::string& error, const std::string& message, HttpStatusCode statusCode) {
    return fmt::format("{}: {}, {}: {}\n{}: {}", "Error", error, "StatusCode", ToString(statusCode), "Message",
                       message);
}

std::string RestApiErrorResponse::ToString() const { return TextOf(Error, Message, StatusCode); }
std::string RestApiException::ToString() const { return TextOf(Error, Message, StatusCode); }
