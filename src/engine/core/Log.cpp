/*
 * Writes each line to the standard error output and to the registered sinks, under one lock so
 * that lines from several threads do not mix. Exceptions take the same path, with the class name
 * and message read from the exception_ptr.
 */
#include "engine/core/Log.h"

#include <cstdio>
#include <map>
#include <mutex>

#include "engine/core/ClassName.h"
#include "engine/core/Failure.h"
#include "engine/core/Object.h"

namespace {
struct Sinks {
    // Recursive, because a sink may itself log, or add and remove sinks, while Write holds the
    // lock on the same thread.
    std::recursive_mutex mutex;
    std::map<int, std::function<void(const LogEntry&)>> all;
    int last = 0;
    bool console = true;
};
Sinks& TheSinks() {
    // Never destroyed, so that statics can still log while they go at exit.
    static auto& sinks = *new Sinks;
    return sinks;
}
const char* NameOf(LogLevel level) {
    switch (level) {
        case LogLevel::Info:
            return "info";
        case LogLevel::Warning:
            return "warning";
        case LogLevel::Error:
            return "error";
        case LogLevel::Assert:
            return "assert";
        case LogLevel::Exception:
            return "exception";
    }
    return "";
}
}  // namespace

void Log::Write(LogLevel level, std::string_view message, const Object* context) { Write(level, message, context, {}); }

void Log::Write(LogLevel level, std::string_view message, const Object* context, const std::string& type) {
    const std::string name = context ? context->DisplayName() : std::string{};
    auto& sinks = TheSinks();
    const std::scoped_lock lock(sinks.mutex);
    if (sinks.console) {
        // The length is passed because a string_view need not end in a zero. With all parts the
        // line reads "exception: std::out_of_range: text (Name)"; an absent type or name takes its
        // punctuation with it.
        std::fprintf(stderr, "%s: %s%s%.*s%s%s%s\n", NameOf(level), type.c_str(), type.empty() ? "" : ": ",
                     int(message.size()), message.data(), name.empty() ? "" : " (", name.c_str(),
                     name.empty() ? "" : ")");
    }
    // A copy, as a sink may change the map during the loop. One removed meanwhile still gets this
    // line.
    const auto all = sinks.all;
    for (const auto& [number, sink] : all) sink({level, message, name, type});
}

void Log::Exception(const std::exception_ptr& failure, const Object* context) {
    const auto* type = failure ? failure.__cxa_exception_type() : nullptr;
    Write(LogLevel::Exception, MessageOf(failure), context, type ? ClassNameOf(*type) : "");
}

int Log::AddSink(std::function<void(const LogEntry&)> sink) {
    auto& sinks = TheSinks();
    const std::scoped_lock lock(sinks.mutex);
    sinks.all.emplace(++sinks.last, std::move(sink));
    return sinks.last;
}

void Log::RemoveSink(int number) {
    auto& sinks = TheSinks();
    const std::scoped_lock lock(sinks.mutex);
    sinks.all.erase(number);
}

void Log::SetConsole(bool isOn) { TheSinks().console = isOn; }
