// How long a program works, whatever else the machine does: its own thread and, where there is no graphics card, the
// threads that draw side by side. So it takes as long as on a machine that does nothing else.
#pragma once
#include <algorithm>
#include <ctime>
#include <filesystem>
#include <vector>

#include "engine/services/Files.h"

class WorkClock {
public:
    // Once there is a window: its threads are known from then on.
    WorkClock() {
        for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task")) {
            if (!Files::Read((thread.path() / "comm").string()).starts_with("llvmpipe")) continue;
            const auto number = clockid_t(std::stoi(thread.path().filename()));
            _drawing.push_back({.id = ~number << 3 | 6});  // as pthread_getcpuclockid makes them
        }
        Lap();
    }

    // Seconds since the last lap.
    double Lap() {
        const double passed = _time.Lap(1e9);
        double drawn = 0;
        for (auto& thread : _drawing) drawn += thread.Lap(passed);
        return _own.Lap(passed) + drawn / double(std::max<std::size_t>(_drawing.size(), 1));
    }

private:
    struct Clock {
        clockid_t id;
        double last = 0;
        // On virtual machines a thread's clock jumps at times, by far more than what has passed.
        double Lap(double most) {
            timespec time{};
            clock_gettime(id, &time);
            const double now = double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
            return std::min(now - std::exchange(last, now), most);
        }
    };
    Clock _time{.id = CLOCK_MONOTONIC}, _own{.id = CLOCK_THREAD_CPUTIME_ID};
    std::vector<Clock> _drawing;
};
