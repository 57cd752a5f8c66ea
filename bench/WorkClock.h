// How long a program works, whatever else the machine does: its own thread and, where there is no graphics card, the
// threads that draw side by side. So it takes as long as on a machine that does nothing else; where they work at the
// same time, on a calm machine, no more than what passed.
#pragma once
#include <algorithm>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <string>
#include <utility>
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
        const std::string stolen = Stolen();
        _isSure = stolen == std::exchange(_stolen, stolen);
        double drawn = 0;
        for (auto& thread : _drawing) drawn += thread.Lap();
        return std::min(_own.Lap() + drawn / double(std::max<std::size_t>(_drawing.size(), 1)), _passed.Lap());
    }
    // Where a virtual machine stood still for a moment, the clocks of its threads jump.
    bool IsSure() const { return _isSure; }

private:
    struct Clock {
        clockid_t id;
        double last = 0;
        double Lap() {
            timespec time{};
            clock_gettime(id, &time);
            const double now = double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
            return now - std::exchange(last, now);
        }
    };
    // For how long the processors stood still: the eighth number of the first line.
    static std::string Stolen() {
        std::ifstream processors("/proc/stat");
        std::string word;
        for (int i = 0; i <= 8; ++i) processors >> word;
        return word;
    }

    Clock _own{.id = CLOCK_THREAD_CPUTIME_ID}, _passed{.id = CLOCK_MONOTONIC};
    std::vector<Clock> _drawing;
    std::string _stolen;
    bool _isSure = true;
};
