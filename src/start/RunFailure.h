// What ended a run, in a sentence that tells the player what happens next.
#pragma once
#include <exception>
#include <string>

#include "start/HomeLogin.h"

class StartTexts;

class RunFailure {
public:
    static bool IsSilent(const std::exception_ptr& failure);  // the player has been told
    static bool IsUnknownLogin(const std::exception_ptr& failure);
    // Names the server where the player chose one.
    static std::string SentenceFor(const std::exception_ptr& failure, const StartTexts& texts,
                                   const std::string& server = "");
    // Who may play on, where the player has to say which of them they are.
    static std::vector<HomePlayer> PlayersToChooseFrom(const std::exception_ptr& failure);
};
