/*
 * Tests and censors text by two lists of phrases. IsMatch compares them as plain text in upper
 * case, while Substitute joins them into one pattern, compiled on first use and kept for later
 * calls.
 */
#include "model/PhraseMatchList.h"

#include <fmt/ranges.h>
#include <unicode/uchar.h>

#include <algorithm>

#include "engine/math/Random.h"
#include "foundation/StringUtility.h"

static std::u16string Upper(std::string_view text) {
    auto upper = StringUtility::ToUtf16(text);
    // Works on single UTF-16 units, so the length never changes: a letter such as ß, whose capital
    // form takes two, stays as it is.
    for (auto& c : upper) c = char16_t(u_toupper(c));
    return upper;
}

bool PhraseMatchList::IsMatch(std::string_view input) const {
    const auto text = Upper(input);
    return std::ranges::any_of(_exactPhrases, [&](const auto& phrase) { return Upper(phrase) == text; }) ||
           std::ranges::any_of(_partialPhrases, [&](const auto& phrase) { return text.contains(Upper(phrase)); });
}

void PhraseMatchList::Compile() const {
    // An empty list would match the empty text everywhere, before anything else could.
    std::string pattern = "<link=.*?</link>";
    // Built from the back: exact "cd" and partial "ab" give `\b(?:cd)\b|(?:ab)|<link=.*?</link>`.
    // The groups keep the word boundaries around every exact phrase, not just the first and last.
    if (!_partialPhrases.empty()) pattern = fmt::format("(?:{})|{}", fmt::join(_partialPhrases, "|"), pattern);
    if (!_exactPhrases.empty()) pattern = fmt::format("\\b(?:{})\\b|{}", fmt::join(_exactPhrases, "|"), pattern);
    _subRegex = std::make_shared<Regex>(pattern, true);
}

std::string PhraseMatchList::Substitute(std::string_view input, bool protectTmpLinks,
                                        std::string_view randomSubOptions) const {
    if (!_subRegex) Compile();
    return _subRegex->Replace(input, [&](std::string_view phrase) {
        const bool isLink = phrase.starts_with("<link=") && phrase.ends_with("</link>");
        if (isLink && protectTmpLinks) return std::string(phrase);
        std::string hidden;
        // Without options the phrase is simply removed. Options are picked byte by byte, so they
        // must be single-byte characters.
        for (int i = StringUtility::Length(phrase); i > 0 && !randomSubOptions.empty(); --i)
            hidden += randomSubOptions[std::size_t(Random::Below(int(randomSubOptions.size())))];
        return hidden;
    });
}
