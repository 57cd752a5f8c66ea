// A number from 0 to 15. Two share a byte: driver input is recorded and sent that way.
#pragma once
#include <compare>
#include <stdexcept>
#include <utility>

#include "engine/data/Fields.h"
#include "foundation/ValueType.h"

class Nybble {
public:
    static constexpr std::uint8_t MaxValue = 15, MinValue = 0;

    constexpr Nybble() = default;
    // The low eight bits count. Throws where they are more than 15.
    constexpr Nybble(int value) : _value(std::uint8_t(value)) {
        if (_value > MaxValue) throw std::overflow_error("initialValue");
    }
    constexpr operator int() const { return _value; }

    constexpr Nybble& operator+=(int other) { return *this = _value + other; }
    constexpr Nybble& operator-=(int other) { return *this = _value - other; }
    constexpr Nybble& operator++() { return *this += 1; }
    constexpr Nybble& operator--() { return *this -= 1; }
    constexpr int CompareTo(Nybble other) const { return _value - other._value; }
    constexpr std::size_t GetHashCode() const { return _value; }
    std::string ToString() const { return fmt::format("{}", _value); }

    // The first in the low four bits.
    static constexpr std::uint8_t PackIntoByte(Nybble nybble1, Nybble nybble2) {
        return std::uint8_t(nybble1._value | nybble2._value << 4);
    }
    static constexpr std::pair<Nybble, Nybble> UnpackFromByte(std::uint8_t b) { return {b & 15, b >> 4}; }

    FIELDS(Nybble, _value)

private:
    std::uint8_t _value = 0;
};
