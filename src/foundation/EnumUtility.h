// Names of enumerations, and those whose values are flags.
#pragma once
#include <algorithm>
#include <bit>
#include <vector>

#include "engine/data/Fields.h"

class EnumUtility {
public:
    // As written in the code; empty for a value that was not declared.
    template<class Enum>
    static constexpr std::string_view NameOf(Enum value) {
        for (const auto& [name, number] : EnumNamesOf(Enum{}))
            if (number == std::int64_t(value)) return name;
        return {};
    }
    // The lowest one; the empty value where there is none.
    template<class Enum>
    static constexpr Enum GetFirstFlag(Enum input) {
        const auto bits = std::uint64_t(std::int64_t(input));
        return Enum(bits & (~bits + 1));
    }
    // The declared values with one bit or none, in ascending order.
    template<class Enum>
    static std::vector<Enum> GetSingleOrZeroBitFlags() {
        std::vector<Enum> flags;
        for (const auto& [name, value] : EnumNamesOf(Enum{}))
            if (std::popcount(std::uint64_t(value)) <= 1) flags.push_back(Enum(value));
        std::ranges::sort(flags, {}, [](Enum flag) { return std::uint64_t(std::int64_t(flag)); });
        flags.erase(std::ranges::unique(flags).begin(), flags.end());
        return flags;
    }
};
