// A duration in seconds, as fine as a float. Converts to and from bare floats and time spans.
#pragma once
#include <limits>

#include "engine/data/Fields.h"
#include "foundation/Culture.h"
#include "foundation/DateTime.h"
#include "foundation/ValueType.h"

class Seconds {
public:
    static const Seconds Zero, One, MaxValue, MinValue;

    constexpr Seconds() = default;
    constexpr Seconds(float value) : _value(value) {}
    constexpr Seconds(TimeSpan span) : _value(float(TotalSeconds(span))) {}
    constexpr operator float() const { return _value; }

    // To the nearest millisecond, halves away from zero.
    TimeSpan ToTimeSpan() const { return std::chrono::milliseconds(std::llround(double(_value) * 1000)); }
    operator TimeSpan() const { return ToTimeSpan(); }

    // Between two durations only. With a number beside it, it is a number: comparisons are those of floats.
    template<std::same_as<Seconds> T>
    friend constexpr Seconds operator+(T a, T b) {
        return a._value + b._value;
    }
    template<std::same_as<Seconds> T>
    friend constexpr Seconds operator-(T a, T b) {
        return a._value - b._value;
    }
    template<std::same_as<Seconds> T>
    friend constexpr bool operator==(T a, T b) {
        return SameValue(a._value, b._value);
    }
    constexpr Seconds& operator+=(Seconds other) { return *this = _value + other._value; }
    constexpr Seconds& operator-=(Seconds other) { return *this = _value - other._value; }
    constexpr int CompareTo(Seconds other) const { return CompareValues(_value, other._value); }
    constexpr std::size_t GetHashCode() const { return HashOf(_value); }

    // "2.5 seconds"
    std::string ToString(std::string_view format = "N1", const Culture& culture = Culture::Current()) const {
        return culture.FormatNumber(_value, format) + " seconds";
    }

    FIELDS(Seconds, _value)

private:
    float _value = 0;
};
inline constexpr Seconds Seconds::Zero{0.0f};
inline constexpr Seconds Seconds::One{1.0f};
inline constexpr Seconds Seconds::MaxValue{std::numeric_limits<float>::max()};
inline constexpr Seconds Seconds::MinValue{std::numeric_limits<float>::lowest()};
