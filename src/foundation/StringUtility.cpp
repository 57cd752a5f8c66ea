/*
 * Turns durations, sizes and names into text for people, and compares, hashes and checks strings.
 * Distance, hashes and the blank test first convert UTF-8 to UTF-16, so they work on 16-bit units,
 * not bytes. Number formats and title case follow the current culture; the hashes do not.
 */
#include "foundation/StringUtility.h"

#include <openssl/evp.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>
#include <vector>

#include "foundation/Culture.h"
#include "foundation/ValueType.h"

std::string StringUtility::TimeSpanToDigitalString(TimeSpan timeSpan, bool trimMs, bool clampNegativesToZero) {
    using namespace std::chrono;
    // Rounds to the nearest second, by default with halves going to the even one: 2.5 becomes 2,
    // 3.5 becomes 4.
    if (trimMs) timeSpan = seconds(std::llrint(TotalSeconds(timeSpan)));
    if (clampNegativesToZero) timeSpan = std::max(timeSpan, TimeSpan::zero());

    // A negative duration has no positive part: it reads as zero.
    const std::int64_t total = std::max<std::int64_t>(duration_cast<milliseconds>(timeSpan).count(), 0);
    const std::int64_t days = total / 86'400'000, hours = total / 3'600'000 % 24, minutes = total / 60'000 % 60,
                       wholeSeconds = total / 1000 % 60, thousandths = total % 1000;
    std::string text;
    // Leading parts appear only when needed: 93,784,005 ms reads "1:02:03:04.005", and five
    // seconds "00:05.000".
    if (days > 0)
        text = fmt::format("{}:{:02}:", days, hours);
    else if (hours > 0)
        text = fmt::format("{:02}:", hours);
    text += fmt::format("{:02}:{:02}", minutes, wholeSeconds);
    if (!trimMs) text += fmt::format(".{:03}", thousandths);
    return text;
}

std::string StringUtility::Ordinal(int number) {
    const int tens = number % 100, ones = number % 10;
    // The last two digits decide first: 112 gets "th" although it ends in 2, while 22 gets "nd".
    const char* suffix = tens >= 11 && tens <= 13 ? "th"
                         : ones == 1              ? "st"
                         : ones == 2              ? "nd"
                         : ones == 3              ? "rd"
                                                  : "th";
    return fmt::format("{}{}", number, suffix);
}

std::string StringUtility::BytesToString(std::int64_t bytes) {
    // Negated as unsigned, since the lowest 64-bit number has no positive counterpart.
    const auto size = bytes < 0 ? 0 - std::uint64_t(bytes) : std::uint64_t(bytes);
    if (size < 1024) return fmt::format("{} B", bytes);
    constexpr const char* units[] = {"KB", "MB", "GB", "TB", "PB", "EB"};
    int unit = 0;
    while (unit < 5 && size >> (10 * (unit + 2))) ++unit;
    // Shifts to one unit below the chosen one and divides the last 1024 as a double, which keeps
    // the fraction: 1,572,864 becomes 1536, then "1.50 MB" where the culture uses a point. The
    // limit of 5 above also keeps the shift below 64 bits.
    return Culture::Current().FormatNumber(double(bytes >> (10 * unit)) / 1024, "0.00") + " " + units[unit];
}

std::string StringUtility::Nicify(std::string_view target) {
    std::string words;
    for (std::size_t i = 0; i < target.size(); ++i) {
        const char c = target[i];
        // Each capital after the start gets a space, so "maxHP" becomes "max H P" before
        // title-casing. Underscores vanish without leaving one.
        if (i > 0 && c >= 'A' && c <= 'Z') words += ' ';
        if (c != '_') words += c;
    }
    return ToTitleCase(words);
}

std::string StringUtility::ToTitleCase(std::string_view target) { return Culture::Current().ToTitleCase(target); }

int StringUtility::CalculateLevenshteinDistance(std::string_view source1, std::string_view source2) {
    const auto a = ToUtf16(source1), b = ToUtf16(source2);
    // One row of the edit table is enough. Before pass i, row[j] is the distance from the first i
    // - 1 units of a to the first j of b; the diagonal saves the entry that the pass has just
    // overwritten.
    std::vector<int> row(b.size() + 1);
    for (std::size_t j = 0; j <= b.size(); ++j) row[j] = int(j);
    for (std::size_t i = 1; i <= a.size(); ++i) {
        int diagonal = std::exchange(row[0], int(i));
        for (std::size_t j = 1; j <= b.size(); ++j) {
            const int replaced = diagonal + (a[i - 1] == b[j - 1] ? 0 : 1);
            diagonal = std::exchange(row[j], std::min({row[j] + 1, row[j - 1] + 1, replaced}));
        }
    }
    return row.back();
}

std::int32_t StringUtility::GetStableHashCode(std::string_view str) {
    const auto text = ToUtf16(str);
    std::uint32_t hashes[] = {5381, 5381};
    // Even and odd positions feed separate hashes, and a null character ends the text. The
    // unsigned arithmetic wraps by definition, so equal texts give equal results on each run;
    // changing a constant changes the results.
    for (std::size_t i = 0; i < text.size() && text[i] != 0; ++i) {
        auto& hash = hashes[i % 2];
        hash = hash * 33 ^ text[i];
    }
    return std::int32_t(hashes[0] + hashes[1] * 1566083941u);
}

std::string StringUtility::GetMd5Hash(std::string_view str) {
    std::string ascii;
    // Units beyond ASCII become question marks, so texts that differ only there can share a hash.
    for (const char16_t c : ToUtf16(str)) ascii += c < 128 ? char(c) : '?';
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(ascii.data(), ascii.size(), digest, &size, EVP_md5(), nullptr);
    std::string text;
    for (unsigned i = 0; i < size; ++i) text += fmt::format("{:02X}", digest[i]);
    return text;
}

// One or more identifiers between dots.
static bool AreIdentifiers(std::string_view text, std::string_view allowed) {
    // Splitting empty text yields no parts, and a test of all parts would pass, so it is refused
    // first.
    return !text.empty() && std::ranges::all_of(text | std::views::split('.'), [&](auto identifier) {
        return !identifier.empty() && std::string_view(identifier).find_first_not_of(allowed) == text.npos;
    });
}

bool StringUtility::IsValidSemVer(std::string_view version) {
    constexpr std::string_view digits = "0123456789";
    constexpr std::string_view wordLetters = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz-";
    // The build part is cut off first because it may contain hyphens: in "1.0.0+a-b" no
    // pre-release begins.
    if (const auto build = version.find('+'); build != version.npos) {
        if (!AreIdentifiers(version.substr(build + 1), wordLetters)) return false;
        version = version.substr(0, build);
    }
    if (const auto preRelease = version.find('-'); preRelease != version.npos) {
        if (!AreIdentifiers(version.substr(preRelease + 1), wordLetters)) return false;
        version = version.substr(0, preRelease);
    }
    // Two dots with digits around each make exactly three numbers.
    return std::ranges::count(version, '.') == 2 && AreIdentifiers(version, digits);
}

std::u16string StringUtility::ToUtf16(std::string_view text) {
    // Malformed bytes become replacement characters instead of failing.
    const auto wide = icu::UnicodeString::fromUTF8({text.data(), std::int32_t(text.size())});
    return {wide.getBuffer(), std::size_t(wide.length())};
}
std::string StringUtility::FromUtf16(std::u16string_view text) {
    std::string result;
    // The false says that the text need not end in a null; this constructor borrows the buffer
    // rather than copying it.
    icu::UnicodeString(false, text.data(), std::int32_t(text.size())).toUTF8String(result);
    return result;
}

bool StringUtility::IsBlank(std::string_view text) {
    // Empty text counts as blank.
    return std::ranges::all_of(ToUtf16(text), [](char16_t c) { return u_isUWhiteSpace(c); });
}
