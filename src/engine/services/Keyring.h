// The system's keyring. It may be locked, and then asks its owner for the password before it answers.
#pragma once
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>

// It gave no answer. That says nothing about what lies in it.
struct KeyringError : std::runtime_error {
    KeyringError(const std::string& message, bool isThere) : std::runtime_error(message), isThere(isThere) {}
    bool isThere;  // or else this system has none, as far as one can tell
};

// Each of its functions may throw KeyringError.
struct Keyring {
    std::function<std::optional<std::string>(const std::string& key)> Find;
    std::function<void(const std::string& key, const std::string& secret)> Keep;
    std::function<void(const std::string& key)> Forget;

    static Keyring Current;  // tests have their own
};
