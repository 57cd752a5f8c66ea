#pragma once
#include "localserver/calls/Callers.h"

// A new account with all that its player begins with. None has the e-mail address of another; guests have none.
RegisterLoginResponse Register(Visitor& visitor, const std::string& username, Language language,
                               const std::string& email);
