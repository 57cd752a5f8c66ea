// A share of a whole, from 0 to 100. Values outside are allowed: only the operations that say so keep it inside.
#pragma once
#include "engine/data/Fields.h"
#include "foundation/Culture.h"
#include "foundation/ValueType.h"

// Holds one float on the scale from 0 to 100; the accessors for 0 to 1 convert on the way in and
// out. The arithmetic takes its results as they are, through Raw, while the named static functions
// that blend, compare or limit replace what is not finite with 0.
class Percent {
public:
    // Only declared here, because the class is not complete before its closing brace; the
    // definitions follow below it.
    static const Percent Zero, OneHundred;

    constexpr Percent() = default;

    constexpr float Value0To100() const { return _value0To100; }
    constexpr float Value0To1() const { return _value0To100 / 100; }
    // Takes the number unchecked: -20 and 150 stay as they are.
    constexpr void SetValue0To100(float value) { _value0To100 = value; }
    constexpr void SetValue0To1(float value) { _value0To100 = value * 100; }

    // Where the value lies between two others. Never infinite: what has no place there gives 0.
    static Percent Between(float from, float to, float value, bool clampBetween0To100 = false);
    // Sets no limits: 150 stays 150. What it adds to a plain assignment is that infinity and NaN
    // become 0.
    static Percent FromZeroToOneHundred(float value) { return Between(0, 100, value); }
    static Percent FromZeroToOne(float value) { return Between(0, 1, value); }
    // 3 of 4 gives 75. This does not go through Between, so a total of 0 gives infinity, or NaN
    // for 0 of 0; the caller has to rule that out.
    static constexpr Percent OfTotal(float count, float total) { return Raw(count / total * 100); }

    static Percent Max(Percent a, Percent b);
    static Percent Min(Percent a, Percent b);
    static Percent Lerp(Percent from, Percent to, float t);
    static Percent LerpOverTime(Percent from, Percent to, float rate, float deltaTime);
    static Percent MoveTowards(Percent from, Percent to, float maxDelta);
    static Percent Clamp(Percent value, Percent min, Percent max);

    // Compares without tolerance: 99.99 is not enough.
    constexpr bool Is100PercentOrMore() const { return _value0To100 >= 100; }
    // These two change the value itself.
    Percent ClampBetween0To100() { return Clamp(Zero, OneHundred); }
    // The call with three arguments is the static Clamp, which changes nothing; the assignment is
    // what changes this object. The caller gets a copy.
    Percent Clamp(Percent min, Percent max) { return *this = Clamp(*this, min, max); }

    // Plain arithmetic on the numbers from 0 to 100: 50 % times 50 % holds 2500.
    constexpr Percent operator+() const { return *this; }
    constexpr Percent operator-() const { return Raw(-_value0To100); }
    friend constexpr Percent operator+(Percent a, Percent b) { return Raw(a._value0To100 + b._value0To100); }
    friend constexpr Percent operator-(Percent a, Percent b) { return Raw(a._value0To100 - b._value0To100); }
    friend constexpr Percent operator*(Percent a, Percent b) { return Raw(a._value0To100 * b._value0To100); }
    // 50 % divided by 25 % holds 2, which reads as 2 % and not as a factor of 2.
    friend constexpr Percent operator/(Percent a, Percent b) { return Raw(a._value0To100 / b._value0To100); }
    friend constexpr Percent operator*(Percent a, float b) { return Raw(a._value0To100 * b); }
    friend constexpr Percent operator*(float a, Percent b) { return Raw(a * b._value0To100); }
    friend constexpr Percent operator/(Percent a, float b) { return Raw(a._value0To100 / b); }
    friend constexpr Percent operator/(float a, Percent b) { return Raw(a / b._value0To100); }
    constexpr Percent& operator+=(Percent other) { return *this = *this + other; }
    constexpr Percent& operator-=(Percent other) { return *this = *this - other; }

    // The operator != follows from this one. The orderings below compare the floats directly, so
    // each of them is false where one side is NaN.
    friend constexpr bool operator==(Percent a, Percent b) { return SameValue(a._value0To100, b._value0To100); }
    friend constexpr bool operator<(Percent a, Percent b) { return a._value0To100 < b._value0To100; }
    friend constexpr bool operator<=(Percent a, Percent b) { return a._value0To100 <= b._value0To100; }
    friend constexpr bool operator>(Percent a, Percent b) { return a._value0To100 > b._value0To100; }
    friend constexpr bool operator>=(Percent a, Percent b) { return a._value0To100 >= b._value0To100; }
    constexpr int CompareTo(Percent other) const { return CompareValues(_value0To100, other._value0To100); }
    constexpr std::size_t GetHashCode() const { return HashOf(_value0To100); }

    // "1,234.6%"
    std::string ToString(std::string_view format = "N1", const Culture& culture = Culture::Current()) const {
        // The culture shapes the number alone; the sign follows without a space in every language.
        return culture.FormatNumber(_value0To100, format) + "%";
    }

    FIELDS(Percent, _value0To100)

private:
    // Stores the number without a check. Unlike Between it is constexpr, which the operators and
    // OfTotal need.
    static constexpr Percent Raw(float value) {
        Percent percent;
        percent._value0To100 = value;
        return percent;
    }
    float _value0To100 = 0;
};
// The default value of the field is the 0 meant here. Being inline, both constants can be defined
// in a header that many files include.
inline constexpr Percent Percent::Zero;
// FromZeroToOneHundred is not constexpr and could not initialise this; OfTotal can, and 1 of 1
// gives 100.
inline constexpr Percent Percent::OneHundred = Percent::OfTotal(1, 1);
