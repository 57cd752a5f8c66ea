/*
 * Turns what the game server finds about an address or a name into a ValidationResult with a text
 * for the player. Setup stores the client and starts the base class, which calls Validate once
 * typing has paused. For addresses, flags decide which findings count, so one dialog can refuse an
 * address in use while another takes it.
 */
#include "flows/dialogs/AccountValidators.h"

#include "foundation/Regex.h"
#include "foundation/TextFormat.h"

REGISTER_TYPE(EmailValidator);
REGISTER_TYPE(UsernameValidator);

void EmailValidator::Setup(Ref<GameServerClient> gameServerClient) {
    // Stored first, because StartValidation starts a check at once where the field already has
    // text.
    _gameServerClient = gameServerClient;
    StartValidation();
}

static bool IsSoft(const std::string& bounceType) { return Regex("soft", true).IsMatch(bounceType); }

Task<ValidationResult> EmailValidator::Validate(std::string value, CancelToken ct) {
    const auto found = co_await _gameServerClient->ValidateEmail(value, ct);
    // The order decides which text the player reads: an address with a bad format that also
    // bounces is refused for its format.
    if (_errorIfInvalid && !found.ValidFormat) co_return ValidationResult::Refuse(TextOf(_invalidFormat));
    if (_errorIfInUse && found.InUse) co_return ValidationResult::Refuse(TextOf(_alreadyInUse));
    if (!_errorIfBouncing || !found.Bouncing) co_return ValidationResult::Accept();

    // "ab@cd" gives "ab" and "cd". Without "@" the first part is the whole value and the second is
    // empty; the npos test keeps at + 1 from wrapping round to 0.
    const auto at = value.find('@');
    const auto tell = [&](const Ref<LocalizedString>& text) {
        return FormatText(TextOf(text), Label::Literal(value.substr(0, at)),
                          Label::Literal(at == value.npos ? "" : value.substr(at + 1)));
    };
    // One soft type among several is enough to make it a warning, provided that the soft text is
    // set.
    if (_bounceSoftFormatted && std::ranges::any_of(found.BounceTypes, IsSoft))
        co_return ValidationResult::Accept(tell(_bounceSoftFormatted));
    co_return ValidationResult::Refuse(tell(_bounceFormatted));
}

void UsernameValidator::Setup(Ref<GameServerClient> gameServerClient) {
    _gameServerClient = gameServerClient;
    StartValidation();
}

Task<ValidationResult> UsernameValidator::Validate(std::string value, CancelToken ct) {
    // The player's own name is taken, but not by somebody else.
    if (_gameServerClient->HasSession() && value == _gameServerClient->Account().Username())
        co_return ValidationResult{};
    // The server is not asked about such a name, so it cannot come back as NotUnique.
    if (!_gameServerClient->HasSession() && _gameServerClient->HasAskedFor(value)) co_return ValidationResult::Accept();
    switch (co_await _gameServerClient->ValidateUsername(value, ct)) {
        using enum UsernameValidationResult;
        case Valid:
            co_return ValidationResult::Accept();
        case TooShort:
            co_return ValidationResult::Refuse(TextOf(_usernameTooShort));
        case TooLong:
            co_return ValidationResult::Refuse(TextOf(_usernameTooLong));
        case ContainsInvalidCharacters:
            co_return ValidationResult::Refuse(TextOf(_usernameInvalidCharacters));
        case ContainsDisallowedPhrase:
            co_return ValidationResult::Refuse(TextOf(_usernameDisallowedPhrase));
        case NotUnique:
            co_return ValidationResult::Refuse(FormatText(TextOf(_usernameAlreadyTaken), Label::Literal(value)));
    }
    // Reached only by a value outside the cases above. The switch has no default, so a compiler
    // can warn when a new enumerator is left out.
    throw std::out_of_range("UsernameValidationResult");
}
