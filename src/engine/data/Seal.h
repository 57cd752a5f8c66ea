// Encrypts small texts so that any change shows.
#pragma once
#include <optional>
#include <string>

class Seal {
public:
    static constexpr std::size_t KeySize = 32;  // bytes
    static std::string RandomKey();

    static std::string Close(std::string content, std::string key);
    static std::optional<std::string> Open(const std::string& sealed,
                                           std::string key);  // none: another key, or changed
};
