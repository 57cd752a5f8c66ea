/*
 * Searches UTF-8 text with ICU's regular expressions. The constructor compiles the pattern; each
 * search then converts its text to UTF-16 and makes a matcher of its own. Replace walks from match
 * to match and hands the matches and the stretches between them to two callbacks.
 */
#include "foundation/Regex.h"

#include <unicode/regex.h>

#include <stdexcept>

struct Regex::Pattern {
    std::unique_ptr<icu::RegexPattern> compiled;
};

static icu::UnicodeString Wide(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), std::int32_t(text.size())});
}

Regex::Regex(std::string_view pattern, bool ignoresCase) {
    UErrorCode status = U_ZERO_ERROR;
    UParseError place;
    std::unique_ptr<icu::RegexPattern> compiled(
        icu::RegexPattern::compile(Wide(pattern), ignoresCase ? UREGEX_CASE_INSENSITIVE : 0, place, status));
    // ICU reports a failure in the status and does not throw. IsValid relies on this exception.
    if (U_FAILURE(status)) throw std::invalid_argument("Not a pattern: " + std::string(pattern));
    _pattern = std::make_shared<Pattern>(std::move(compiled));
}

bool Regex::IsValid(std::string_view pattern) {
    try {
        static_cast<void>(Regex(pattern));
        return true;
    } catch (const std::invalid_argument&) {
        return false;
    }
}

bool Regex::IsMatch(std::string_view text) const {
    UErrorCode status = U_ZERO_ERROR;
    // The matcher refers to this string without copying it, so it needs a variable that outlives
    // the matcher.
    const auto wide = Wide(text);
    const std::unique_ptr<icu::RegexMatcher> matcher(_pattern->compiled->matcher(wide, status));
    // Finds the pattern anywhere in the text; to cover the whole text it needs anchors.
    return matcher->find(status);
}

std::string Regex::Replace(std::string_view text, const Piece& match, const Piece& between) const {
    UErrorCode status = U_ZERO_ERROR;
    const auto wide = Wide(text);
    const std::unique_ptr<icu::RegexMatcher> matcher(_pattern->compiled->matcher(wide, status));
    std::string result;
    std::int32_t done = 0;
    // Positions count UTF-16 units, so parts are cut from the wide text and converted back.
    const auto add = [&](std::int32_t begin, std::int32_t end, const Piece& piece) {
        std::string part;
        wide.tempSubStringBetween(begin, end).toUTF8String(part);
        // Without a callback the part is copied unchanged. Empty parts, such as an empty match,
        // reach no callback.
        if (!part.empty()) result += piece ? piece(part) : part;
    };
    // With the pattern "[0-9]+" the text "a12b" gives "a" to between and "12" to match; "b" is
    // left for the call after the loop.
    while (matcher->find(status) && U_SUCCESS(status)) {
        const auto begin = matcher->start(status), end = matcher->end(status);
        add(done, begin, between);
        add(begin, end, match);
        done = end;
    }
    // The rest after the last match, or the whole text where nothing matched.
    add(done, wide.length(), between);
    return result;
}
