// A share as players read it: 0.5 is "50%". Halves go away from zero.
#pragma once
#include <fmt/format.h>

#include <cmath>

inline std::string PercentText(float share, std::string_view pattern = "{}%") {
    return fmt::format(fmt::runtime(pattern), int(std::round(share * 100)));
}
