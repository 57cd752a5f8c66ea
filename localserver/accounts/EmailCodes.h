// Six digits that prove an e-mail address to be somebody's own. They are good for a quarter of an hour and live in
// memory alone: after a restart people ask for another one.
//
// A code is good only at the machine that has asked for it: what others ask for or guess changes nothing about it.
// Whoever asks or guesses too much is stopped by the machine they ask from. However many machines guess at one address,
// in the long run they have 500 tries a day: one chance in two thousand.
#pragma once
#include <map>
#include <string>

#include "localserver/realtime/Allowance.h"

class EmailCodes {
public:
    static bool IsAddress(const std::string& text);

    // None where too many were asked for.
    std::string Issue(const std::string& email, const std::string& machine, DateTime now);
    bool IsRight(const std::string& email, const std::string& digits, const std::string& machine, DateTime now);
    void Forget(const std::string& email, const std::string& machine);  // it has done its work

private:
    struct Code {
        std::string digits;
        DateTime issuedAt;
        int wrongGuesses = 0;  // at this code: the next one is as good as new
    };
    struct Address {
        std::map<std::string, Code> codes;                 // by machine
        Allowance wrongGuesses{500, 500.0 / (24 * 3600)};  // of all machines; one alone cannot use them up
        DateTime askedAt = NoDate;
    };
    std::map<std::string, Address> _addresses;  // in small letters
    Allowances _codes{20, 20.0 / 3600}, _wrongGuesses{30, 5.0 / 3600};
};
