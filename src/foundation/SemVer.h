// The version of a build or a content pack.
#pragma once
#include "engine/data/Fields.h"
#include "foundation/ValueType.h"

class SemVer {
public:
    std::int32_t Major = 0, Minor = 0, Patch = 0;

    constexpr SemVer() = default;
    // "1.2" to "1.2.3.4": a missing patch is 0, a fourth number is ignored. Anything else gives 0.0.0 and a log line.
    explicit SemVer(std::string_view text);

    friend constexpr auto operator<=>(const SemVer&, const SemVer&) = default;
    constexpr std::size_t GetHashCode() const {
        return ((std::uint32_t(Major) * 397u ^ std::uint32_t(Minor)) * 397u) ^ std::uint32_t(Patch);
    }
    std::string ToString() const { return fmt::format("{}.{}.{}", Major, Minor, Patch); }
    operator std::string() const { return ToString(); }

    FIELDS(SemVer, Major, Minor, Patch)
};
