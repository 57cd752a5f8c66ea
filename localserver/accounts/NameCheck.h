// Whether somebody may call themselves that. Who has an account may write its name in other capitals.
#pragma once
#include "backend/wire/Responses.h"
#include "localserver/accounts/Accounts.h"
#include "model/Refusal.h"

class NameCheck {
public:
    static UsernameValidationResult Check(const std::string& username, Accounts& accounts, const Uuid& who = {});
    static std::optional<Refusal> WhyNot(const std::string& username, Accounts& accounts, const Uuid& who = {});
};
