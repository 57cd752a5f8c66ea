// Many things of one kind to do, on all processors at once.
#pragma once
#include <algorithm>
#include <atomic>
#include <thread>
#include <vector>

namespace cook {

// Each takes the next one that nobody has begun. Ends when all are done; the work must not throw.
template<class Work>
void EachAtOnce(std::size_t count, const Work& work) {
    std::atomic<std::size_t> next = 0;
    std::vector<std::jthread> workers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        workers.emplace_back([&] {
            for (auto at = next++; at < count; at = next++) work(at);
        });
}

}  // namespace cook
