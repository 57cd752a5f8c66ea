// What went wrong, as whoever caught it can tell.
#pragma once
#include <exception>
#include <string>

// Somebody ended the wait or the work on purpose: it is no fault.
struct Cancelled : std::exception {
    const char* what() const noexcept override { return "The operation was cancelled"; }
};

bool IsCancellation(const std::exception_ptr& failure);
std::string MessageOf(const std::exception_ptr& failure);
