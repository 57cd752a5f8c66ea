// The C library's sines, powers and their like, for all of the program and for the libraries that it uses. C libraries
// differ in the last bit of these, and each has several ways for several processors: drives would part, and content
// cooked elsewhere would be another. Here they consist of additions, multiplications, divisions and square roots alone,
// of which there is only one result everywhere.
//
// Each is worked out more finely than it is asked for, floats as double and doubles as long double, and then rounded:
// nearly always to the nearest number that there is. Tables lead to a place nearby, a short series from there on.
#include <array>
#include <bit>
#include <cmath>
#include <cstdint>
#include <limits>
#include <numbers>
#include <type_traits>

namespace {

template<class T>
constexpr bool IsLong = std::is_same_v<T, long double>;
template<class T>
using Finer = std::conditional_t<std::is_same_v<T, float>, double, long double>;

template<class T>
constexpr T Infinity = std::numeric_limits<T>::infinity();
template<class T>
constexpr T NoNumber = std::numeric_limits<T>::quiet_NaN();
constexpr long double Pi = std::numbers::pi_v<long double>, Ln2 = std::numbers::ln2_v<long double>;

// a + bx + cx² + ..., its even and its odd terms side by side.
template<class T, class... Terms>
T Sum(T x, Terms... given) {
    constexpr int count = sizeof...(given);
    const T terms[] = {T(given)...}, square = x * x;
    T sums[] = {terms[(count - 1) / 2 * 2], terms[count / 2 * 2 - 1]};
    for (int i = count - 3; i >= 0; --i) sums[i % 2] = sums[i % 2] * square + terms[i];
    return sums[0] + sums[1] * x;
}

struct Nearest {  // whole number
    std::int64_t whole;
    double asNumber;

    explicit Nearest(double exact) {
        // Beside so large a number nothing remains behind the point, and the whole one stands in the last digits.
        const double large = 0x1.8p52, sum = exact + large;
        whole = std::int64_t(std::bit_cast<std::uint64_t>(sum) << 13) >> 13, asNumber = sum - large;
    }
};

// ------------------------------------------------------------------------------------------------- sines and cosines

constexpr int StepsPerPi = 32, StepsPerTurn = 2 * StepsPerPi, QuarterTurn = StepsPerPi / 2;

template<class T>
constexpr auto Sines = [] {  // of a turn, and of a quarter more for the cosines
    std::array<T, StepsPerTurn + QuarterTurn> sines{};
    for (int i = 0; i <= QuarterTurn; ++i) {
        const long double x = i * Pi / StepsPerPi;
        long double sum = 0, term = x;
        for (int n = 2; n < 40; n += 2) sum += term, term *= -x * x / (n * (n + 1));
        sines[std::size_t(i)] = sines[std::size_t(StepsPerPi - i)] = T(i == QuarterTurn ? 1 : sum);
    }
    for (std::size_t i = StepsPerPi + 1; i < sines.size(); ++i) sines[i] = -sines[i - StepsPerPi];
    return sines;
}();

template<class T>
struct Angle {
    std::int64_t steps;
    T rest;

    explicit Angle(T x) {
        if (!(std::abs(x) < 0x1p15)) {
            SetFar(double(x));
            return;
        }
        const Nearest near(double(x) * double(StepsPerPi / Pi));
        steps = near.whole;
        // A step in pieces, the first of them so short that their products are exact.
        rest = x - near.asNumber * T(0x3.243f6a88p-5L);
        if constexpr (IsLong<T>)
            rest = rest - near.asNumber * 0x0.85a308d3p-37L - near.asNumber * 0x0.13198a2e03707345p-69L;
        else
            rest -= near.asNumber * 0x0.85a308d313198a2ep-37;
    }

private:
    // Here only digits far behind the point of 1 / pi tell where in its turn an angle ends.
    void SetFar(double x) {
        static constexpr std::uint64_t digits[] = {
            0x0000000000000000, 0x517cc1b727220a94, 0xfe13abe8fa9a6ee0, 0x6db14acc9e21c820, 0xff28b1d5ef5de2b0,
            0xdb92371d2126e970, 0x0324977504e8c90e, 0x7f0ef58e5894d39f, 0x74411afa975da242, 0x74ce38135a2fbf20,
            0x9cc8eb1cc1a99cfa, 0x4e422fc5defc941d, 0x8ffc4bffef02cc07, 0xf79788c5ad05368f, 0xb69b3f6793e584db,
            0xa7a31fb34f2ff516, 0xba93dd63f5f2f8bd, 0x9e839cfbc5294975, 0x35fdafd88fc6ae84, 0x2b0198237e3db5d5};
        steps = 0, rest = NoNumber<T>;
        if (!std::isfinite(x)) return;
        // x = mantissa * 2^exponent. With digits before the first one its products are whole turns.
        const std::uint64_t bits = std::bit_cast<std::uint64_t>(x), mantissa = (bits & ((1ull << 52) - 1)) | 1ull << 52;
        const int exponent = int(bits >> 52 & 2047) - 1075, first = 64 + exponent - 1;
        const auto product = [&](int place) {
            const std::uint64_t* word = digits + place / 64;
            const int shift = place % 64;
            return (unsigned __int128)(mantissa) * (shift ? word[0] << shift | word[1] >> (64 - shift) : word[0]);
        };
        const auto low = product(first + 128), middle = product(first + 64) + (low >> 64);
        const auto high = std::uint64_t(product(first) + (middle >> 64));
        // The first six digits are the steps. Their fraction is a negative one from a half on.
        const std::uint64_t fraction = high << 6 | std::uint64_t(middle) >> 58,
                            finer = std::uint64_t(middle) << 6 | std::uint64_t(low) >> 58;
        steps = std::int64_t((high >> 58) + (fraction >> 63));
        rest = (T(std::int64_t(fraction)) * T(0x1p-64) + T(finer) * T(0x1p-128)) * T(Pi / StepsPerPi);
        if (x < 0) steps = -steps, rest = -rest;
    }
};

template<class T>
struct Turn {
    T sine, cosine;

    explicit Turn(T x) {
        const Angle angle(x);
        const T rest = angle.rest, square = rest * rest;
        const auto step = std::size_t(angle.steps & (StepsPerTurn - 1));
        const T stepSine = Sines<T>[step], stepCosine = Sines<T>[step + QuarterTurn];
        T more, less;  // the rest's sine is itself and more, its cosine 1 and less
        if constexpr (IsLong<T>) {
            more = rest * square * Sum(square, -1 / 6.0L, 1 / 120.0L, -1 / 5040.0L, 1 / 362880.0L);
            less = square * Sum(square, -1 / 2.0L, 1 / 24.0L, -1 / 720.0L, 1 / 40320.0L, -1 / 3628800.0L);
        } else {
            more = rest * square * Sum(square, -1 / 6.0, 1 / 120.0, -1 / 5040.0);
            less = square * Sum(square, -1 / 2.0, 1 / 24.0, -1 / 720.0);
        }
        sine = stepSine + (stepCosine * rest + (stepSine * less + stepCosine * more));
        cosine = stepCosine + (stepCosine * less - stepSine * (rest + more));
    }
};

template<class T>
T Sine(T x) {
    return x == 0 ? x : T(Turn(Finer<T>(x)).sine);
}
template<class T>
T Cosine(T x) {
    return T(Turn(Finer<T>(x)).cosine);
}
template<class T>
T Tangent(T x) {
    const Turn turn{Finer<T>(x)};
    return x == 0 ? x : T(turn.sine / turn.cosine);
}
template<class T>
void SineAndCosine(T x, T* sine, T* cosine) {
    const Turn turn{Finer<T>(x)};
    *sine = x == 0 ? x : T(turn.sine), *cosine = T(turn.cosine);
}

// ------------------------------------------------------------------------------------------------- arcs

constexpr int ArcSteps = 16;

template<class T>
constexpr auto Arcs = [] {  // whose tangents go from 0 to 1
    std::array<T, ArcSteps + 1> arcs{};
    for (int i = 0; i <= ArcSteps; ++i) {
        const long double x = (long double)(i) / ArcSteps, share = x * x / (1 + x * x);
        long double sum = 0, term = x / (1 + x * x);
        for (int n = 1; n < 80; ++n) sum += term, term *= share * (2 * n) / (2 * n + 1);
        arcs[std::size_t(i)] = T(sum);
    }
    return arcs;
}();

template<class T>
T Arc(T y, T x) {
    if (std::isnan(x) || std::isnan(y)) return x + y;
    T low = std::abs(y), high = std::abs(x);
    const bool isSteep = low > high;
    if (isSteep) std::swap(low, high);
    if (high == Infinity<T>) low = low == high, high = 1;
    T arc = 0;
    if (low > 0) {
        const int step = int(double(low / high) * ArcSteps + 0.5);
        const T tangent = T(step) / ArcSteps, rest = (low - tangent * high) / (high + tangent * low),
                square = rest * rest;
        if constexpr (IsLong<T>)
            arc = Sum(square, -1 / 3.0L, 1 / 5.0L, -1 / 7.0L, 1 / 9.0L, -1 / 11.0L, 1 / 13.0L);
        else
            arc = Sum(square, -1 / 3.0, 1 / 5.0, -1 / 7.0, 1 / 9.0);
        arc = Arcs<T>[std::size_t(step)] + (rest + rest * square * arc);
    }
    if (isSteep) arc = T(Pi / 2) - arc;
    if (std::signbit(x)) arc = T(Pi) - arc;
    return std::copysign(arc, y);
}

template<class T>
T ArcTangent(T y, T x) {
    return T(Arc(Finer<T>(y), Finer<T>(x)));
}
template<class T>
T ArcSine(T sine) {
    const Finer<T> x = sine;
    return T(Arc(x, std::sqrt((1 - x) * (1 + x))));
}
template<class T>
T ArcCosine(T cosine) {
    const Finer<T> x = cosine;
    return T(Arc(std::sqrt((1 - x) * (1 + x)), x));
}

// ------------------------------------------------------------------------------------------------- powers

constexpr int PowerDigits = 5, PowerSteps = 1 << PowerDigits;

template<class T>
constexpr auto Powers = [] {  // from 1 to 2
    std::array<T, PowerSteps> powers{};
    for (int i = 0; i < PowerSteps; ++i) {
        const long double x = i * Ln2 / PowerSteps;
        long double sum = 0, term = 1;
        for (int n = 1; n < 30; ++n) sum += term, term *= x / n;
        powers[std::size_t(i)] = T(sum);
    }
    return powers;
}();

// From here on, powers of 2 are infinite in what is asked for, or 0.
template<class T>
constexpr double FarExponent = IsLong<T> ? 1100 : 200;
template<class T>
T FarPower(T exponent) {
    return std::isnan(exponent) ? exponent : exponent > 0 ? Infinity<T> : 0;
}

// 2 to the power of some steps, times e to the power of a rest.
template<class T>
T NearPower(std::int64_t steps, T rest) {
    const auto powerOf2 = [](std::int64_t exponent) { return std::bit_cast<double>((exponent + 1023) << 52); };
    const std::int64_t exponent = steps >> PowerDigits;
    const T power = Powers<T>[std::size_t(steps & (PowerSteps - 1))];
    if constexpr (IsLong<T>) {
        const T more = Sum(rest, 1 / 2.0L, 1 / 6.0L, 1 / 24.0L, 1 / 120.0L, 1 / 720.0L, 1 / 5040.0L);
        return (power + power * (rest + rest * rest * more)) * powerOf2(exponent / 2) *
               powerOf2(exponent - exponent / 2);
    } else {
        const T more = Sum(rest, 1 / 2.0, 1 / 6.0, 1 / 24.0, 1 / 120.0);
        return (power + power * (rest + rest * rest * more)) * powerOf2(exponent);
    }
}

template<class T>
T PowerOfE(T x) {
    if (!(std::abs(x) < FarExponent<T> * double(Ln2))) return FarPower(x);
    const Nearest steps(double(x) * double(PowerSteps / Ln2));
    const T rest = x - steps.asNumber * T(0x0.b17217f7p-5L);  // with so few digits, the product is exact
    return NearPower(steps.whole, rest - steps.asNumber * T(0x0.d1cf79abc9e3b398p-37L));
}

template<class T>
T PowerOf2(T exponent, T more = 0) {
    if (!(std::abs(exponent + more) < FarExponent<T>)) return FarPower(exponent + more);
    const Nearest steps(double(exponent + more) * PowerSteps);
    return NearPower(steps.whole, (exponent - T(steps.asNumber) / PowerSteps + more) * T(Ln2));
}

// ------------------------------------------------------------------------------------------------- logarithms

// Mantissas begin here, so that 1 lies in the middle of a step.
constexpr std::uint64_t LeastMantissa = 0x3fe6'0000'0000'0000 - (1ull << 45);

template<class T>
struct LogarithmStep {
    T inverse, logarithm;
};
template<class T>
constexpr auto LogarithmSteps = [] {
    std::array<LogarithmStep<T>, 64> steps{};
    for (std::uint64_t i = 0; i < steps.size(); ++i) {
        const auto middle = std::bit_cast<double>(LeastMantissa + (i << 46) + (1ull << 45));
        const long double inverse = int(256 / middle + 0.5) / 256.0L;  // with so few digits, products are exact
        const long double x = (1 - inverse) / (1 + inverse);
        long double sum = 0, power = x;
        for (int n = 1; n < 50; n += 2) sum += power / n, power *= x * x;
        steps[i] = {T(inverse), T(2 * sum)};
    }
    return steps;
}();

template<class T>
struct Logarithm {
    T exponent = 0, rest = 0;  // of 2, of e

    explicit Logarithm(double x) {
        if (!(x > 0 && x < Infinity<double>)) {
            exponent = x == 0 ? -Infinity<T> : x > 0 ? Infinity<T> : NoNumber<T>;
            return;
        }
        if (x < std::numeric_limits<double>::min()) x *= 0x1p54, exponent = -54;
        const auto bits = std::bit_cast<std::uint64_t>(x), above = bits - LeastMantissa;
        exponent += T(std::int64_t(above) >> 52);
        const auto& step = LogarithmSteps<T>[above >> 46 & 63];
        const T beside = std::bit_cast<double>(bits - (above >> 52 << 52)) * step.inverse - 1;
        T more;
        if constexpr (IsLong<T>)
            more = Sum(beside, -1 / 2.0L, 1 / 3.0L, -1 / 4.0L, 1 / 5.0L, -1 / 6.0L, 1 / 7.0L, -1 / 8.0L, 1 / 9.0L,
                       -1 / 10.0L);
        else
            more = Sum(beside, -1 / 2.0, 1 / 3.0, -1 / 4.0, 1 / 5.0, -1 / 6.0, 1 / 7.0);
        rest = step.logarithm + (beside + beside * beside * more);
    }
    T OfE() const { return exponent * T(Ln2) + rest; }
    T Of2() const { return exponent + rest * T(1 / Ln2); }
    T Of10() const { return OfE() * std::numbers::log10e_v<T>; }
};

template<class T>
T Power(T x, T y) {
    if (std::signbit(x)) {
        if (x < 0 && x > -Infinity<T> && std::trunc(y) != y) return NoNumber<T>;
        const bool isOdd = std::abs(std::fmod(y, T(2))) == 1;
        return isOdd ? -Power(-x, y) : Power(-x, y);
    }
    if (x == 1 || y == 0) return 1;
    // As good as infinite, and 0 times as much is still 0.
    if (std::isinf(y)) y = std::copysign(std::numeric_limits<T>::max(), y);
    const Logarithm<Finer<T>> logarithm(x);
    return T(PowerOf2(y * logarithm.exponent, y * logarithm.rest * Finer<T>(1 / Ln2)));
}

template<class T>
T Hypotenuse(T x, T y) {
    if (std::isinf(x) || std::isinf(y)) return Infinity<T>;
    return T(std::sqrt(Finer<T>(x) * x + Finer<T>(y) * y));
}

}  // namespace

extern "C" {

float sinf(float x) noexcept { return Sine(x); }
float cosf(float x) noexcept { return Cosine(x); }
float tanf(float x) noexcept { return Tangent(x); }
void sincosf(float x, float* sine, float* cosine) noexcept { SineAndCosine(x, sine, cosine); }
float asinf(float x) noexcept { return ArcSine(x); }
float acosf(float x) noexcept { return ArcCosine(x); }
float atanf(float x) noexcept { return ArcTangent(x, 1.0f); }
float atan2f(float y, float x) noexcept { return ArcTangent(y, x); }
float expf(float x) noexcept { return float(PowerOfE(double(x))); }
float exp2f(float x) noexcept { return float(PowerOf2(double(x))); }
float logf(float x) noexcept { return float(Logarithm<double>(x).OfE()); }
float log2f(float x) noexcept { return float(Logarithm<double>(x).Of2()); }
float log10f(float x) noexcept { return float(Logarithm<double>(x).Of10()); }
float powf(float x, float y) noexcept { return Power(x, y); }
float cbrtf(float x) noexcept {
    return x == 0 ? x : std::copysign(float(PowerOf2(Logarithm<double>(std::abs(x)).Of2() / 3)), x);
}
float tanhf(float x) noexcept {
    // Small ones would lose digits beside 1.
    return std::abs(x) < 0x1p-12f ? x * (1 - x * x / 3) : float(1 - 2 / (PowerOfE(2 * double(x)) + 1));
}
float hypotf(float x, float y) noexcept { return Hypotenuse(x, y); }

double sin(double x) noexcept { return Sine(x); }
double cos(double x) noexcept { return Cosine(x); }
double tan(double x) noexcept { return Tangent(x); }
void sincos(double x, double* sine, double* cosine) noexcept { SineAndCosine(x, sine, cosine); }
double asin(double x) noexcept { return ArcSine(x); }
double acos(double x) noexcept { return ArcCosine(x); }
double atan(double x) noexcept { return ArcTangent(x, 1.0); }
double atan2(double y, double x) noexcept { return ArcTangent(y, x); }
double exp(double x) noexcept { return double(PowerOfE<long double>(x)); }
double log(double x) noexcept { return double(Logarithm<long double>(x).OfE()); }
double log10(double x) noexcept { return double(Logarithm<long double>(x).Of10()); }
double pow(double x, double y) noexcept { return Power(x, y); }
double hypot(double x, double y) noexcept { return Hypotenuse(x, y); }
}
