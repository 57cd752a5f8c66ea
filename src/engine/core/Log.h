// The engine's log. The game writes to it through its own front; sinks take the lines from any thread.
#pragma once
#include <exception>
#include <functional>
#include <string>
#include <string_view>

class Object;

enum class LogLevel { Info, Warning, Error, Assert, Exception };

struct LogEntry {
    LogLevel level;
    std::string_view message;
    std::string_view context;    // the name of the object it is about, or empty
    std::string_view type = {};  // of an exception: "std::out_of_range"
};

class Log {
public:
    static void Write(LogLevel level, std::string_view message, const Object* context = nullptr);
    static void Info(std::string_view message, const Object* context = nullptr) {
        Write(LogLevel::Info, message, context);
    }
    static void Warning(std::string_view message, const Object* context = nullptr) {
        Write(LogLevel::Warning, message, context);
    }
    static void Error(std::string_view message, const Object* context = nullptr) {
        Write(LogLevel::Error, message, context);
    }
    static void Exception(const std::exception_ptr& failure, const Object* context = nullptr);

    // Sinks are called one line at a time. The number takes the sink away again.
    static int AddSink(std::function<void(const LogEntry&)> sink);
    static void RemoveSink(int number);
    // Whether lines go to the standard error output too. They do unless a test collects them.
    static void SetConsole(bool isOn);

private:
    static void Write(LogLevel level, std::string_view message, const Object* context, const std::string& type);
};
