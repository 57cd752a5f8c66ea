// What ended a run, in a sentence that tells the player what happens next.
#pragma once
#include <exception>
#include <stdexcept>
#include <string>

class StartTexts;

// The game server within the game could not read what it had kept; it has been set aside.
struct DamagedProgressError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class RunFailure {
public:
    static bool IsSilent(const std::exception_ptr& failure);  // the player has been told
    // Names the server where the player chose one.
    static std::string SentenceFor(const std::exception_ptr& failure, const StartTexts& texts,
                                   const std::string& server = "");
};
