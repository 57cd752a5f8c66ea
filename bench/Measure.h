// Compares two ways to the same result within one run, so that the machine's mood falls out: they take turns, and the
// best time of each counts.
#pragma once
#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <functional>

class Measures {
public:
    void Compare(const char* name, double limit, const std::function<void()>& measured,
                 const std::function<void()>& baseline) {
        double best = 1e9, bestBaseline = 1e9;
        const auto end = Now() + 2;
        for (int rounds = 0; rounds < 5 || (Now() < end && rounds < 200); ++rounds) {
            bestBaseline = std::min(bestBaseline, TimeOf(baseline));
            best = std::min(best, TimeOf(measured));
        }
        Report(name, limit, best / bestBaseline);
    }
    // For two ways that cannot take turns.
    static double BestTimeOf(const std::function<void()>& work, int rounds = 20) {
        double best = 1e9;
        for (int i = 0; i < rounds; ++i) best = std::min(best, TimeOf(work));
        return best;
    }
    void Report(const char* name, double limit, double ratio) {
        fmt::print("{}: ratio {:.2f}, limit {}\n", name, ratio, limit);
        _isOver |= ratio > limit;
    }
    int Result() const { return _isOver ? 1 : 0; }  // of main

private:
    static double Now() {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }
    static double TimeOf(const std::function<void()>& work) {
        const double start = Now();
        work();
        return Now() - start;
    }
    bool _isOver = false;
};
