/*
 * Converts colours between RGB and HSV, and shifts, blends and prints the HSV form. Both
 * conversions treat the hue as a circle of six steps, stored as a share from 0 to 1.
 */
#include "foundation/ColorHsv.h"

#include <algorithm>

#include "foundation/MathUtility.h"

ColorHsvOffset ColorHsvOffset::Lerp(const ColorHsvOffset& a, const ColorHsvOffset& b, float t) {
    return {MathUtility::Lerp(a.Hue, b.Hue, t), MathUtility::Lerp(a.Saturation, b.Saturation, t),
            MathUtility::Lerp(a.Value, b.Value, t), MathUtility::Lerp(a.Alpha, b.Alpha, t)};
}

ColorHsv ColorHsv::FromColor(const Colour& colour) {
    const auto [r, g, b, a] = colour;
    const float most = std::max({r, g, b}), range = most - std::min({r, g, b});
    // A grey has no hue and gets 0; leaving here also avoids dividing by a range of zero.
    if (range <= 0) return {0, 0, most, a};
    // Red lies at 0, green at 2 and blue at 4. Magenta (1, 0, 1) gives (0 - 1) / 1 = -1, which
    // becomes 5 and so a hue of 5/6.
    float hue = most == r ? (g - b) / range : most == g ? 2 + (b - r) / range : 4 + (r - g) / range;
    if (hue < 0) hue += 6;
    return {hue / 6, range / most, most, a};
}

Colour ColorHsv::ToColor() const {
    // Each part falls and rises again along the circle, a third of it behind the one before.
    const auto part = [&](float shift) {
        // With h = 0 the places are 5, 3 and 1, which clamp to 0, 1 and 1: red keeps v, the others
        // drop to v - v * s.
        const float place = std::fmod(shift + h * 6, 6.0f);
        return v - v * s * std::clamp(std::min(place, 4 - place), 0.0f, 1.0f);
    };
    return {part(5), part(3), part(1), a};
}

ColorHsv ColorHsv::OffsetBy(const ColorHsvOffset& offset) const {
    const float hue = h + offset.Hue;
    const auto inside = [](float value) { return std::clamp(value, 0.0f, 1.0f); };
    // Taking off the floor wraps both ways: 1.1 becomes 0.1 and -0.1 becomes 0.9.
    return {inside(hue - std::floor(hue)), inside(s + offset.Saturation), inside(v + offset.Value),
            inside(a + offset.Alpha)};
}

ColorHsv ColorHsv::Lerp(const ColorHsv& a, const ColorHsv& b, float t) {
    return {MathUtility::Lerp(a.h, b.h, t), MathUtility::Lerp(a.s, b.s, t), MathUtility::Lerp(a.v, b.v, t),
            MathUtility::Lerp(a.a, b.a, t)};
}

std::string ColorHsv::ToString(std::string_view format, const Culture& culture) const {
    const auto part = [&](float value) { return culture.FormatNumber(value, format.empty() ? "F3" : format); };
    return fmt::format("HSVA({}, {}, {}, {})", part(h), part(s), part(v), part(a));
}
