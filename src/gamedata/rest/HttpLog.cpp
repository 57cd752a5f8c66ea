/*
 * Builds the shared log text, such as "[Request] → [GET cars/7] <No Content>", with the
 * placeholder in place of an empty body.
 */
#include "gamedata/rest/HttpLog.h"

#include <fmt/format.h>

void HttpLog::DoLog(LogLevel logType, std::string_view method, std::string_view requestResponse, std::string_view join,
                    std::string_view url, std::string_view contentData) {
    ::Log::Write(logType, fmt::format("[{}] {} [{} {}] {}", requestResponse, join, method, url,
                                      contentData.empty() ? "<No Content>" : contentData));
}
