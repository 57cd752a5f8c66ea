/*
 * Computes with a whole mantissa and a count of places, -12.5 being -125 with scale 1. Results are
 * worked out in Exact, whose mantissa has no fixed size, and Cut rounds them back into 96 bits and
 * 28 places. Subtraction goes through addition, and the comparisons through subtraction.
 */
#include "foundation/Decimal.h"

#include <boost/multiprecision/cpp_int.hpp>
#include <charconv>
#include <cstdlib>
#include <stdexcept>

using boost::multiprecision::cpp_int;

namespace {

cpp_int PowerOf10(int exponent) { return boost::multiprecision::pow(cpp_int(10), unsigned(exponent)); }

// Rounds the magnitude and puts the sign back afterwards, so both signs behave alike: without one
// digit 125 gives 12, 135 gives 14 and -125 gives -12.
cpp_int WithoutLastDigits(const cpp_int& number, int digits) {
    const cpp_int unit = PowerOf10(digits), magnitude = abs(number);
    cpp_int quotient = magnitude / unit;
    const cpp_int twice = (magnitude % unit) * 2;
    if (twice > unit || (twice == unit && quotient % 2 != 0)) ++quotient;
    return number < 0 ? cpp_int(-quotient) : quotient;
}

}  // namespace

struct Decimal::Exact {
    static constexpr int MostPlaces = 28;
    cpp_int mantissa;
    int scale;

    explicit Exact(const Decimal& value) : mantissa(value._mantissa), scale(value._scale) {}
    Exact(cpp_int mantissa, int scale) : mantissa(std::move(mantissa)), scale(scale) {}

    // Only upwards: wanted must not be below scale, as the exponent is taken as unsigned.
    Exact WithScale(int wanted) const { return {mantissa * PowerOf10(wanted - scale), wanted}; }
    Decimal Cut() const {
        static const cpp_int limit = cpp_int(1) << 96;
        // Drops as few digits as bring the places to 28 and the mantissa below 2^96. Each try
        // rounds the full mantissa again, so nothing is rounded twice. Having to drop more digits
        // than there are places means that the whole part is too large.
        for (int digits = std::max(0, scale - MostPlaces);; ++digits) {
            const cpp_int rounded = digits == 0 ? mantissa : WithoutLastDigits(mantissa, digits);
            if (abs(rounded) >= limit) continue;
            if (digits > scale) throw std::overflow_error("The number is too large for a decimal");
            Decimal result;
            result._mantissa = static_cast<__int128>(rounded);
            result._scale = scale - digits;
            return result;
        }
    }
};

Decimal::Decimal(float value) : Decimal() {
    char text[64];
    // to_chars gives the shortest text that reads back as the same float. For 0.05 the mantissa
    // becomes 5 and places 3, as the point is counted too; hence the 1 taken off below.
    const char* end = std::to_chars(text, std::end(text), value, std::chars_format::fixed).ptr;
    cpp_int mantissa;
    int places = 0;
    for (const char* each = text; each != end; ++each) {
        if (*each >= '0' && *each <= '9') mantissa = mantissa * 10 + (*each - '0');
        if (places > 0 || *each == '.') ++places;
    }
    *this = Exact(value < 0 ? cpp_int(-mantissa) : mantissa, std::max(0, places - 1)).Cut();
}

Decimal operator+(const Decimal& a, const Decimal& b) {
    const int scale = std::max(a._scale, b._scale);
    const Decimal::Exact left = Decimal::Exact(a).WithScale(scale), right = Decimal::Exact(b).WithScale(scale);
    return Decimal::Exact(left.mantissa + right.mantissa, scale).Cut();
}

Decimal operator-(const Decimal& a, const Decimal& b) {
    Decimal negative = b;
    negative._mantissa = -negative._mantissa;
    return a + negative;
}

Decimal operator*(const Decimal& a, const Decimal& b) {
    return Decimal::Exact(cpp_int(a._mantissa) * cpp_int(b._mantissa), a._scale + b._scale).Cut();
}

Decimal operator/(const Decimal& a, const Decimal& b) {
    if (b._mantissa == 0) throw std::domain_error("A decimal divided by 0");
    constexpr int More = 60;  // digits than needed, of which the last says whether there are others
    const cpp_int numerator = cpp_int(a._mantissa) * PowerOf10(More + b._scale), denominator = b._mantissa;
    cpp_int quotient = numerator / denominator * 10;
    // A last digit that is not 0 marks a remainder; without it a quotient just past a half would
    // pass for an exact half and go to the even neighbour. The sign comes from the operands, since
    // the quotient may be 0.
    if (numerator % denominator != 0) quotient += (a._mantissa < 0) == (b._mantissa < 0) ? 1 : -1;
    // The zeros that the extra digits leave behind are taken off, so 1/4 has scale 2 and not 28.
    Decimal result = Decimal::Exact(quotient, a._scale + More + 1).Cut();
    while (result._scale > 0 && result._mantissa % 10 == 0) result._mantissa /= 10, --result._scale;
    return result;
}

Decimal Decimal::Round() const { return Exact(WithoutLastDigits(_mantissa, _scale), 0).Cut(); }

Decimal Decimal::Floor() const {
    const Decimal rounded = Round();
    // Rounding moves by a half at most, so one step back is enough: 2.7 goes to 3 and then 2, -2.5
    // to -2 and then -3.
    return rounded > *this ? rounded - 1 : rounded;
}

int Decimal::ToInt() const { return static_cast<int>(cpp_int(_mantissa) / PowerOf10(_scale)); }
float Decimal::ToFloat() const { return std::strtof(ToString().c_str(), nullptr); }

std::string Decimal::ToString() const {
    std::string digits = cpp_int(abs(cpp_int(_mantissa))).str();
    // Leaves at least one digit before the point: 5 with scale 2 becomes 005, then 0.05.
    if (int(digits.size()) <= _scale) digits.insert(0, std::size_t(_scale) + 1 - digits.size(), '0');
    if (_scale > 0) digits.insert(digits.size() - std::size_t(_scale), ".");
    return _mantissa < 0 ? "-" + digits : digits;
}
