/*
 * Writes red, green and blue as six hex digits and leaves alpha out.
 */
#include "foundation/ColorUtility.h"

#include <fmt/format.h>

std::string ColorUtility::ToHexRgb(const Colour& color) {
    // Clamping keeps each part at two digits: 1.2 gives FF.
    const auto part = [](float share) { return std::lrint(MathUtility::Clamp01(share) * 255); };
    return fmt::format("{:02X}{:02X}{:02X}", part(color.r), part(color.g), part(color.b));
}
