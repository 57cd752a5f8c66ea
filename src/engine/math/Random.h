// The source of chance that a thread's code shares. Not for anything that a recording must repeat, nor for secrets.
#pragma once
#include <cstdint>

#include "engine/math/Math.h"

class Random {
public:
    static void Seed(std::uint64_t seed);
    static int Below(int limit);                  // 0 up to limit - 1; 0 where limit is 0 or less
    static float Range(float least, float most);  // both ends can come
    static float Value() { return Range(0, 1); }
    static Vec2 InsideCircle();
    static Vec3 InsideSphere();
};
