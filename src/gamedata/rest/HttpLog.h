// One line for each request and answer, for those who look for a mistake. Keep logins out of what is given to it.
#pragma once
#include <string_view>

#include "engine/core/Log.h"

class HttpLog {
public:
    static void Request(LogLevel logType, std::string_view method, std::string_view url, std::string_view contentData) {
        DoLog(logType, method, "Request", "→", url, contentData);
    }
    static void Response(LogLevel logType, std::string_view method, std::string_view url,
                         std::string_view contentData) {
        DoLog(logType, method, "Response", "←", url, contentData);
    }
    static void Log(LogLevel logType, std::string_view method, std::string_view url, std::string_view contentData) {
        DoLog(logType, method, "Response", "!", url, contentData);
    }

private:
    static void DoLog(LogLevel logType, std::string_view method, std::string_view requestResponse,
                      std::string_view join, std::string_view url, std::string_view contentData);
};
