// Six digits that prove an e-mail address to be somebody's own. They are good for a quarter of an hour and live in
// memory alone: after a restart people ask for another one.
#pragma once
#include <map>
#include <string>

#include "foundation/DateTime.h"

class EmailCodes {
public:
    static bool IsAddress(const std::string& text);

    // None for addresses at which somebody guesses.
    std::string Issue(const std::string& email, DateTime now);
    bool IsRight(const std::string& email, const std::string& code, DateTime now);
    void Forget(const std::string& email);  // it has done its work

private:
    struct Entry {
        std::string code;
        DateTime issuedAt, firstIssuedAt;  // wrong codes count from the first one on
        int wrongCodes = 0;
    };
    std::map<std::string, Entry> _entries;  // by address in small letters
};
