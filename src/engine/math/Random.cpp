#include "engine/math/Random.h"

#include <random>

namespace {
std::mt19937_64& Source() {
    static thread_local std::mt19937_64 source{std::random_device{}()};
    return source;
}
}  // namespace

void Random::Seed(std::uint64_t seed) { Source().seed(seed); }

int Random::Below(int limit) { return limit <= 1 ? 0 : std::uniform_int_distribution(0, limit - 1)(Source()); }

float Random::Range(float least, float most) {
    constexpr std::uint32_t steps = (1u << 24) - 1;
    const float share = float(Source()() >> 40) / float(steps);
    return least + (most - least) * share;
}

Vec2 Random::InsideCircle() {
    while (true) {
        const Vec2 point{Range(-1, 1), Range(-1, 1)};
        if (glm::dot(point, point) <= 1) return point;
    }
}

Vec3 Random::InsideSphere() {
    while (true) {
        const Vec3 point{Range(-1, 1), Range(-1, 1), Range(-1, 1)};
        if (glm::dot(point, point) <= 1) return point;
    }
}
