// What an address on the network consists of, as the library reads it that carries the calls.
#pragma once
#include <string>

struct WebAddress {
    // "https://[::1]:7700/live", or without the beginning as in a Host header. What is no address has no parts.
    explicit WebAddress(const std::string& text);

    bool isEncrypted = false;
    std::string host;       // "::1", "duskline.example"
    std::string authority;  // "[::1]:7700", "duskline.example:443": with the port also where it is left out
    std::string key;        // "sha256//...", by which some servers are known (see PinnedKeys.h)
};
