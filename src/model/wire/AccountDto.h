// Accounts as the game server sends them.
#pragma once
#include "foundation/Language.h"
#include "model/PlayerMetadata.h"

struct AccountDto {
    Uuid Id;
    std::string Username;
    ::Flair Flair;
    ::Language Language = ::Language::English;
    FIELDS(AccountDto, Id, Username, Flair, Language)
};

// Carries a hint of the email but has no field for the whole address; by default there is no email
// and the hint is empty.
struct CredentialsDto {
    bool HasEmail = false;
    std::string EmailHint;
    FIELDS(CredentialsDto, HasEmail, EmailHint)
};
