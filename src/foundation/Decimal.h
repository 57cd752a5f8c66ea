// Exact decimal numbers, for prices: 1/3 of a credit is cut at its 28th digit, 0.1 is 0.1. Halves go to the even
// neighbour.
#pragma once
#include <compare>
#include <string>

class Decimal {
public:
    Decimal(int value = 0) : _mantissa(value) {}
    explicit Decimal(float value);  // as it is written in content: 0.05, not 0.0500000007

    friend Decimal operator+(const Decimal& a, const Decimal& b);
    friend Decimal operator-(const Decimal& a, const Decimal& b);
    friend Decimal operator*(const Decimal& a, const Decimal& b);
    friend Decimal operator/(const Decimal& a, const Decimal& b);
    friend bool operator==(const Decimal& a, const Decimal& b) { return (a - b)._mantissa == 0; }
    friend std::strong_ordering operator<=>(const Decimal& a, const Decimal& b) { return (a - b)._mantissa <=> 0; }

    Decimal Abs() const { return _mantissa < 0 ? 0 - *this : *this; }
    Decimal Round() const;  // to a whole number
    Decimal Floor() const;
    int ToInt() const;  // towards 0
    float ToFloat() const;
    std::string ToString() const;

private:
    struct Exact;  // before it is cut to 96 bits and 28 places
    __int128 _mantissa;
    int _scale = 0;  // the places behind the point
};
