// The program's own sines, powers and their like, beside the C library's finest.
#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <functional>
#include <random>

namespace {

// The unsigned number as wide as T, from which random bits are cast.
template<class T>
using Bits = std::conditional_t<sizeof(T) == 4, std::uint32_t, std::uint64_t>;

// A function under test beside its reference. Both take two arguments, so that one loop serves
// them all; those made by ONE ignore the second.
template<class T>
struct Elementary {
    const char* name;
    std::function<T(T, T)> ours;
    std::function<long double(long double, long double)> exact;
};

// One argument; those with two stand below.
#define ONE(T, name)                                                                                        \
    Elementary<T> {                                                                                         \
        #name, [](T x, T) { return std::name(x); }, [](long double x, long double) { return std::name(x); } \
    }
// The type of the arguments picks the overload of std::name: T gets the one under test, long
// double the reference.
#define TWO(T, name)                                                                                                  \
    Elementary<T> {                                                                                                   \
        #name, [](T x, T y) { return std::name(x, y); }, [](long double x, long double y) { return std::name(x, y); } \
    }

// Where the exact value lies as good as in the middle of two numbers, either will do.
template<class T>
bool IsNearest(T found, long double exact) {
    const T nearest = T(exact);
    // NaN equals nothing, not even itself, so it has to be dealt with before the comparison.
    if (std::isnan(nearest)) return std::isnan(found);
    // -0 and 0 compare as equal, so the sign is looked at as well.
    if (found == nearest) return std::signbit(found) == std::signbit(nearest);
    // With neighbours 1 apart, the second nearest passes if it lies less than 0.51 from the exact
    // value. A NaN makes the comparison false and fails.
    return std::abs(found - exact) < 0.51 * std::abs(found - nearest);
}

template<class T>
void ExpectNearest(const std::vector<Elementary<T>>& functions) {
    // The seed is fixed, so each run tries the same arguments.
    std::mt19937_64 source(7);
    std::vector<T> arguments{0,
                             1,
                             2,
                             3,
                             0.5f,
                             10,
                             1e9f,
                             INFINITY,
                             NAN,
                             std::numeric_limits<T>::denorm_min(),
                             std::numeric_limits<T>::min(),
                             std::numeric_limits<T>::max()};
    // The count is taken before the loop, as the list grows within it: 12 values become 24 with
    // their negatives.
    for (std::size_t i = 0, count = arguments.size(); i < count; ++i) arguments.push_back(-arguments[i]);
    const std::size_t edges = arguments.size();
    for (int i = 0; i < 20'000; ++i) {
        // Random bits reach every exponent, and with them infinities and NaNs.
        arguments.push_back(std::bit_cast<T>(Bits<T>(source())));     // of any size
        arguments.push_back(T(std::int64_t(source())) * T(0x1p-60));  // up to 8
    }
    for (const auto& function : functions) {
        int wrong = 0;
        const auto look = [&](T x, T y) {
            const T found = function.ours(x, y);
            // Reports the first three misses of a function and keeps quiet about the rest.
            if (!IsNearest(found, function.exact(x, y)) && ++wrong < 4)
                ADD_FAILURE() << function.name << " of " << x << " and " << y << " is " << found;
        };
        // The two kinds of random arguments take turns, so a step of two pairs each with one of
        // its own kind; the last two wrap around to the edges.
        for (std::size_t i = 0; i < arguments.size(); ++i) look(arguments[i], arguments[(i + 2) % arguments.size()]);
        // Pairs every edge with every other and itself, 24 * 24 in all, which matters for pow,
        // atan2 and hypot.
        for (std::size_t i = 0; i < edges * edges; ++i) look(arguments[i / edges], arguments[i % edges]);
    }
}

TEST(Elementary, FunctionsGiveTheNearestNumberThatThereIs) {
    ExpectNearest<float>({ONE(float, sin), ONE(float, cos), ONE(float, tan), ONE(float, asin), ONE(float, acos),
                          ONE(float, atan), ONE(float, exp), ONE(float, exp2), ONE(float, log), ONE(float, log2),
                          ONE(float, log10), ONE(float, cbrt), ONE(float, tanh), TWO(float, atan2), TWO(float, pow),
                          TWO(float, hypot)});
    ExpectNearest<double>({ONE(double, sin), ONE(double, cos), ONE(double, tan), ONE(double, asin), ONE(double, acos),
                           ONE(double, atan), ONE(double, exp), ONE(double, log), ONE(double, log10),
                           TWO(double, atan2), TWO(double, pow), TWO(double, hypot)});
}

}  // namespace
