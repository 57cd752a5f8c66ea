// What another thread or a server does for the game. It is under way until its answer lies there for the next frame.
#pragma once
#include <atomic>

class Errand {
public:
    Errand() { ++_underWay; }
    Errand(const Errand&) : Errand() {}
    ~Errand() { --_underWay; }
    static int UnderWay() { return _underWay; }

private:
    static inline std::atomic<int> _underWay = 0;
};
