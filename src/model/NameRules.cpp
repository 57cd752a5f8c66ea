/*
 * Compiles the pattern for usernames when it is first needed, checks lobby codes by length and
 * alphabet, and draws random ones.
 */
#include "model/NameRules.h"

#include <algorithm>
#include <random>

#include "foundation/StringUtility.h"

REGISTER_TYPE(UsernameValidationRules);
REGISTER_TYPE(LobbyCodeValidationRules);

const Regex& UsernameValidationRules::AllowedCharacters() const {
    // Compiled on the first call and then kept. The text is tested beforehand, so that a broken
    // pattern gives the default Regex.
    if (!_allowedCharacters)
        _allowedCharacters = IsValidRegExp(_allowedCharactersRegExp) ? Regex(_allowedCharactersRegExp) : Regex();
    return *_allowedCharacters;
}

bool LobbyCodeValidationRules::IsValid(std::string_view code) const {
    const int length = StringUtility::Length(code);
    return length >= _minLength && length <= _maxLength && AreCharactersValid(code);
}

bool LobbyCodeValidationRules::AreCharactersValid(std::string_view code) const {
    // Small ASCII letters are raised before the lookup: 'b' is sought as 'B'. An empty code passes
    // here, so only the length check in IsValid can refuse it.
    return std::ranges::all_of(
        code, [](char c) { return AllowedCharacters.contains(c >= 'a' && c <= 'z' ? char(c - 'a' + 'A') : c); });
}

std::string LobbyCodeValidationRules::GenerateRandom() const {
    std::random_device source;  // who knows one code, or the time, must not guess the next
    // Both ends are included, hence the minus 1: 36 characters give places 0 to 35.
    std::uniform_int_distribution<std::size_t> place(0, AllowedCharactersForRandomCode.size() - 1);
    std::string code;
    for (int i = 0; i < _randomCodeLength; ++i) code += AllowedCharactersForRandomCode[place(source)];
    return code;
}
