// Six digits that prove an e-mail address to be somebody's own. They are good for a quarter of an hour and live in
// memory alone: after a restart people ask for another one.
//
// Whoever asks or guesses too much is stopped by the machine they ask from: nobody else has to wait for it.
#pragma once
#include <map>
#include <string>

#include "localserver/realtime/Allowance.h"

class EmailCodes {
public:
    static bool IsAddress(const std::string& text);

    // None for a machine that asks for too many.
    std::string Issue(const std::string& email, const std::string& machine, DateTime now);
    bool IsRight(const std::string& email, const std::string& code, const std::string& machine, DateTime now);
    void Forget(const std::string& email);  // it has done its work

private:
    struct Entry {
        std::string code;
        DateTime issuedAt;
        int wrongGuesses = 0;  // at this code: the next one is as good as new
    };
    struct Machine {
        Allowance codes{20, 20.0 / 3600}, guesses{30, 30.0 / 3600};
    };
    std::map<std::string, Entry> _entries;  // by e-mail address in small letters
    std::map<std::string, Machine> _machines;
};
