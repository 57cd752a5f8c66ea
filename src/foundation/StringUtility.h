// Texts of durations, places and sizes, distances between words, hashes that stay the same everywhere.
#pragma once
#include <functional>
#include <limits>
#include <ranges>
#include <string>
#include <string_view>

#include "foundation/DateTime.h"

class StringUtility {
public:
    // As a digital clock shows it: 01:05.500, or 01:06 with trimMs; hours and days appear when there are any.
    static std::string TimeSpanToDigitalString(TimeSpan timeSpan, bool trimMs = false,
                                               bool clampNegativesToZero = false);
    static std::string Ordinal(int number);                // 1st, 2nd, 11th
    static std::string BytesToString(std::int64_t bytes);  // 1.50 KB
    static std::string Nicify(std::string_view target);    // mySpeed_Limit: My Speed Limit
    static std::string ToTitleCase(std::string_view target);

    // Insertions, deletions and replacements of UTF-16 characters.
    static int CalculateLevenshteinDistance(std::string_view source1, std::string_view source2);
    // The item whose text is nearest to the one searched for. Nothing where none is near enough.
    template<std::ranges::range Items, class Selector>
    static auto FuzzyMatch(const Items& items, Selector stringSelector, std::string_view search, int maxDistance)
        -> std::ranges::range_value_t<Items> {
        std::ranges::range_value_t<Items> best{};
        int bestDistance = std::numeric_limits<int>::max();
        for (const auto& item : items) {
            const int distance = CalculateLevenshteinDistance(std::invoke(stringSelector, item), search);
            if (distance >= bestDistance || distance > maxDistance) continue;
            best = item;
            bestDistance = distance;
        }
        return best;
    }

    // The same in every run and on every platform, as stored texts need it. Counts UTF-16 characters.
    static std::int32_t GetStableHashCode(std::string_view str);
    static std::string GetMd5Hash(std::string_view str);  // of the text as ASCII: 32 upper-case digits
    static bool IsValidSemVer(std::string_view version);

    static std::u16string ToUtf16(std::string_view text);
    static std::string FromUtf16(std::u16string_view text);
    static int Length(std::string_view text) { return int(ToUtf16(text).size()); }  // in UTF-16 characters
    static bool IsBlank(std::string_view text);                                     // empty or only white space
};
