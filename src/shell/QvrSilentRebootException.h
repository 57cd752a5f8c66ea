// Ends a run of the game and begins the next one, without a word: the player has been told.
#pragma once
#include <stdexcept>

#include "engine/core/Task.h"

class QvrSilentRebootException : public std::runtime_error {
public:
    QvrSilentRebootException() : std::runtime_error("The player asks for it") {}
    explicit QvrSilentRebootException(std::exception_ptr inner)
        : std::runtime_error(MessageOf(inner)), Inner(std::move(inner)) {}
    const std::exception_ptr Inner;
};
