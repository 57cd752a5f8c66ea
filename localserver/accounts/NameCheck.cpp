#include "localserver/accounts/NameCheck.h"

#include "gamedata/GameDatabase.h"
#include "model/NameRules.h"

UsernameValidationResult NameCheck::Check(const std::string& username, Accounts& accounts, const Uuid& who) {
    using enum UsernameValidationResult;
    const auto& rules = GameDatabase::First<UsernameValidationRules>();
    const auto length = int(StringUtility::ToUtf16(username).size());
    // First, since a Chinese name of two characters is not too short: it cannot be written so.
    if (length > 0 && !rules.AllowedCharacters().IsMatch(username)) return ContainsInvalidCharacters;
    if (length < rules.MinLength()) return TooShort;
    if (length > rules.MaxLength()) return TooLong;
    if (rules.DisallowedPhrases().IsMatch(username)) return ContainsDisallowedPhrase;
    return accounts.IsNameTaken(username, who) ? NotUnique : Valid;
}

std::optional<Refusal> NameCheck::WhyNot(const std::string& username, Accounts& accounts, const Uuid& who) {
    const auto result = Check(username, accounts, who);
    if (result == UsernameValidationResult::Valid) return {};
    if (result == UsernameValidationResult::NotUnique) return Refusal{Refusal::UsernameTaken, {username}};
    return Refusal{Refusal::UsernameInvalid};
}
