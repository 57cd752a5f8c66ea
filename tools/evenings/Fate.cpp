#include "tools/evenings/Fate.h"

#include <atomic>
#include <chrono>
#include <random>

namespace {
using Nanoseconds = std::chrono::nanoseconds;
// Long enough ago: what is written to the disk keeps real time, and is never old.
constexpr Nanoseconds Dusk =
    (std::chrono::sys_days(std::chrono::December / 1 / 2025) + std::chrono::hours(18)).time_since_epoch();
std::atomic<Nanoseconds> now{Dusk};
std::atomic<std::uint64_t> dice = 0;
}  // namespace

void Fate::Begin(std::uint64_t seed) { now = Dusk, dice = seed << 32; }
void Fate::Pass(double seconds) { now = now.load() + Nanoseconds(std::int64_t(seconds * 1e9)); }

// These take the place of the standard library's own.
std::chrono::system_clock::time_point std::chrono::system_clock::now() noexcept { return time_point(::now.load()); }
std::chrono::steady_clock::time_point std::chrono::steady_clock::now() noexcept { return time_point(::now.load()); }
std::random_device::result_type std::random_device::_M_getval() {
    std::uint64_t value = ++dice * 0x9e3779b97f4a7c15;
    value = (value ^ (value >> 30)) * 0xbf58476d1ce4e5b9;
    value = (value ^ (value >> 27)) * 0x94d049bb133111eb;
    return result_type(value >> 32);
}
