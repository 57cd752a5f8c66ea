// Phrases that a text must not hold. Exact ones count as whole words, partial ones anywhere, also inside words.
// Both are pieces of patterns, as written, when a text is censored.
#pragma once
#include <vector>

#include "engine/data/Fields.h"
#include "foundation/Regex.h"

class PhraseMatchList {
public:
    PhraseMatchList() = default;
    PhraseMatchList(std::vector<std::string> partialPhrases, std::vector<std::string> exactPhrases)
        : _partialPhrases(std::move(partialPhrases)), _exactPhrases(std::move(exactPhrases)) {}

    const std::vector<std::string>& PartialPhrases() const { return _partialPhrases; }
    const std::vector<std::string>& ExactPhrases() const { return _exactPhrases; }

    // Whether the whole input is an exact phrase or has a partial one in it, whatever the case.
    bool IsMatch(std::string_view input) const;
    // Puts as many random characters in the place of each phrase. Links keep theirs where they are protected.
    std::string Substitute(std::string_view input, bool protectTmpLinks, std::string_view randomSubOptions) const;
    // Throws where the phrases make no pattern: for whoever checks the content.
    void Compile() const;

    FIELDS(PhraseMatchList, _partialPhrases, _exactPhrases)

private:
    std::vector<std::string> _partialPhrases, _exactPhrases;
    mutable std::shared_ptr<const Regex> _subRegex;
};
