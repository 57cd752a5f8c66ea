// Points in time and durations, in steps of 100 nanoseconds. Points in time are UTC; whoever shows one converts it.
#pragma once
#include <chrono>
#include <string>
#include <string_view>

using TimeSpan = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
using DateTime = std::chrono::sys_time<TimeSpan>;

// What a date that was never given holds: the first day of year 1.
inline constexpr DateTime NoDate = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);

// The device's clock. The game's own time, kept in step with the server, is another.
inline DateTime DeviceUtcNow() { return std::chrono::time_point_cast<TimeSpan>(std::chrono::system_clock::now()); }

constexpr double TotalSeconds(TimeSpan span) { return std::chrono::duration<double>(span).count(); }

std::string ToIso8601(DateTime time);         // "2026-03-01T18:00:00.25Z"
DateTime FromIso8601(std::string_view text);  // throws std::invalid_argument. Without a zone it is UTC.
