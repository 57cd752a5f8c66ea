// The game server knows which addresses and names are free.
#pragma once
#include "backend/GameServerClient.h"
#include "flows/ConfigurableFieldValidator.h"

// Asks the server about the address and passes over each finding whose flag is off. With all three
// off, an address is accepted whatever the server finds.
class EmailValidator final : public ConfigurableFieldValidator {
public:
    // Has to be called before the first check, since Validate uses the client without a test.
    void Setup(Ref<GameServerClient> gameServerClient);
    FIELDS_OF_DERIVED(EmailValidator, ConfigurableFieldValidator, _errorIfInvalid, _errorIfInUse, _errorIfBouncing,
                      _invalidFormat, _alreadyInUse, _bounceSoftFormatted, _bounceFormatted)

private:
    // Called by the base class after the pause in typing, with the cleaned text.
    Task<ValidationResult> Validate(std::string value, CancelToken ct) override;
    bool _errorIfInvalid = false, _errorIfInUse = false, _errorIfBouncing = false;
    Ref<LocalizedString> _invalidFormat, _alreadyInUse;
    Ref<LocalizedString> _bounceSoftFormatted, _bounceFormatted;  // {0}@{1}; where there is a soft one, it only warns
    Ref<GameServerClient> _gameServerClient;
};

// Some names are settled without the server: the player's own during a session, and before one a
// name that the client has asked for already.
class UsernameValidator final : public ConfigurableFieldValidator {
public:
    void Setup(Ref<GameServerClient> gameServerClient);
    FIELDS_OF_DERIVED(UsernameValidator, ConfigurableFieldValidator, _usernameTooShort, _usernameTooLong,
                      _usernameInvalidCharacters, _usernameDisallowedPhrase, _usernameAlreadyTaken)

private:
    Task<ValidationResult> Validate(std::string value, CancelToken ct) override;
    Ref<LocalizedString> _usernameTooShort, _usernameTooLong, _usernameInvalidCharacters, _usernameDisallowedPhrase;
    Ref<LocalizedString> _usernameAlreadyTaken;  // {0} the name
    Ref<GameServerClient> _gameServerClient;
};
