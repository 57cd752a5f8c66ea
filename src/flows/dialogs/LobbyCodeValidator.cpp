#include "flows/LobbyCodeValidator.h"

#include "gamedata/GameDatabase.h"
#include "model/NameRules.h"

REGISTER_TYPE(LobbyCodeValidator);

std::string LobbyCodeValidator::CleanInputValue(const std::string& value) const {
    std::string code = value;
    std::ranges::replace(code, ' ', '-');
    const auto from = code.find_first_not_of('-');
    return from == std::string::npos ? "" : code.substr(from, code.find_last_not_of('-') - from + 1);
}

Task<ValidationResult> LobbyCodeValidator::Validate(std::string value, CancelToken) {
    const auto& rules = GameDatabase::First<LobbyCodeValidationRules>();
    const int length = StringUtility::Length(value);
    if (length < rules.MinLength()) co_return ValidationResult::Refuse(TextOf(_tooShort));
    if (length > rules.MaxLength()) co_return ValidationResult::Refuse(TextOf(_tooLong));
    if (!rules.AreCharactersValid(value)) co_return ValidationResult::Refuse(TextOf(_invalidCharacters));
    co_return ValidationResult::Accept();
}
