// What players may call themselves, and the codes by which they meet.
#pragma once
#include <optional>

#include "gamedata/GameDatabaseElement.h"
#include "model/PhraseMatchList.h"

// Carries the authored limits for usernames: a pattern, a list of phrases and two lengths. It
// judges no name itself but hands these out to whoever does.
class UsernameValidationRules final : public GameDatabaseElement {
public:
    // Matches every name where the authored text is no pattern.
    const Regex& AllowedCharacters() const;
    const PhraseMatchList& DisallowedPhrases() const { return _disallowedPhrases; }
    int MinLength() const { return _minLength; }
    int MaxLength() const { return _maxLength; }
    static bool IsValidRegExp(std::string_view text) { return Regex::IsValid(text); }

    FIELDS_OF_DERIVED(UsernameValidationRules, GameDatabaseElement, _allowedCharactersRegExp, _disallowedPhrases,
                      _minLength, _maxLength)

private:
    std::string _allowedCharactersRegExp;
    PhraseMatchList _disallowedPhrases;
    int _minLength = 0, _maxLength = 0;
    // Empty until AllowedCharacters() is first called, which is const and so needs this to be
    // mutable. It follows from the authored text and is therefore not among the fields above.
    mutable std::optional<Regex> _allowedCharacters;
};

class LobbyCodeValidationRules final : public GameDatabaseElement {
public:
    static constexpr std::string_view AllowedCharacters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-";
    // 26 letters and 10 digits make 36, so the hyphen must stay last in AllowedCharacters.
    static constexpr std::string_view AllowedCharactersForRandomCode = AllowedCharacters.substr(0, 36);  // no hyphen

    int MinLength() const { return _minLength; }
    int MaxLength() const { return _maxLength; }
    bool IsValid(std::string_view code) const;
    bool AreCharactersValid(std::string_view code) const;  // in either case
    std::string GenerateRandom() const;

    FIELDS_OF_DERIVED(LobbyCodeValidationRules, GameDatabaseElement, _minLength, _maxLength, _randomCodeLength)

private:
    // With these zeros a code passes only if its length is 0, and GenerateRandom gives an empty
    // one.
    int _minLength = 0, _maxLength = 0, _randomCodeLength = 0;
};
