// Colours by hue, saturation and value, each from 0 to 1: for variants of a paint.
#pragma once
#include "engine/data/Fields.h"
#include "foundation/Culture.h"
#include "foundation/ValueType.h"

// May be negative.
struct ColorHsvOffset {
    float Hue = 0, Saturation = 0, Value = 0, Alpha = 0;

    static ColorHsvOffset Lerp(const ColorHsvOffset& a, const ColorHsvOffset& b, float t);
    FIELDS(ColorHsvOffset, Hue, Saturation, Value, Alpha)
};

struct ColorHsv {
    float h = 0, s = 0, v = 0, a = 0;

    constexpr ColorHsv() = default;
    constexpr ColorHsv(float h, float s, float v, float a = 1) : h(h), s(s), v(v), a(a) {}
    ColorHsv(const Colour& colour) : ColorHsv(FromColor(colour)) {}
    static ColorHsv FromColor(const Colour& colour);
    Colour ToColor() const;
    operator Colour() const { return ToColor(); }

    ColorHsv OffsetBy(const ColorHsvOffset& offset) const;  // the hue runs round, the others end at 0 and 1
    ColorHsv WithHueOffset(float offset) const { return OffsetBy({offset}); }
    static ColorHsv Lerp(const ColorHsv& a, const ColorHsv& b, float t);  // the hue as a plain number

    friend constexpr bool operator==(const ColorHsv& x, const ColorHsv& y) {
        return SameValue(x.h, y.h) && SameValue(x.s, y.s) && SameValue(x.v, y.v) && SameValue(x.a, y.a);
    }
    constexpr std::size_t GetHashCode() const {
        return ((HashOf(h) * 397 ^ HashOf(s)) * 397 ^ HashOf(v)) * 397 ^ HashOf(a);
    }
    // "HSVA(0.000, 1.000, 1.000, 1.000)"
    std::string ToString(std::string_view format = "F3", const Culture& culture = Culture::Invariant()) const;

    FIELDS(ColorHsv, h, s, v, a)
};
