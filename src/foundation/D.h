// The game's front to the log.
//
//   D::Log("Loaded {} cars in {}", count, time)     texts with places for values
//   D::Warn("No road below the car", this)          a message alone, with the object that it is about
#pragma once
#include <chrono>
#include <concepts>

#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "foundation/ValueType.h"

template<class T>
concept LogContext = std::convertible_to<T, const Object*>;

class D {
public:
#define LOG_OPERATION(Name, level)                                                                       \
    template<class Message, LogContext Context = std::nullptr_t>                                         \
    static void Name(const Message& message, Context context = {}) {                                     \
        ::Log::Write(level, TextOf(message), context);                                                   \
    }                                                                                                    \
    template<class First, class... More>                                                                 \
        requires(!LogContext<First>)                                                                     \
    static void Name(fmt::format_string<First, More...> text, First&& first, More&&... more) {           \
        ::Log::Write(level, fmt::format(text, std::forward<First>(first), std::forward<More>(more)...)); \
    }
    LOG_OPERATION(Log, LogLevel::Info)
    LOG_OPERATION(Warn, LogLevel::Warning)
    LOG_OPERATION(Error, LogLevel::Error)
#undef LOG_OPERATION

    // In a catch block it needs no argument.
    static void Exception(const std::exception_ptr& failure = std::current_exception(),
                          const Object* context = nullptr) {
        ::Log::Exception(failure, context);
    }
    template<class Message>
    static void Todo(const Message& message) {
        Warn("TODO: {}", message);
    }

private:
    template<class Message>
    static auto TextOf(const Message& message) {
        if constexpr (std::convertible_to<const Message&, std::string_view>)
            return std::string_view(message);
        else
            return fmt::format("{}", message);
    }
};

// Logs how long the block around it takes.
class ExecutionTimer {
public:
    explicit ExecutionTimer(std::string timerName);
    ExecutionTimer(const ExecutionTimer&) = delete;
    ~ExecutionTimer();

private:
    std::string _timerName;
    std::chrono::steady_clock::time_point _started;
};
