// The address of a game server as players pass it on and somebody copies or types it. PinnedKeys.h shows one.
#pragma once
#include <string>

class ServerAddress {
public:
    // Throws std::invalid_argument where it cannot be one, or its end is missing.
    explicit ServerAddress(std::string text);

    const std::string& Uri() const { return _uri; }    // with the fingerprint of the server's key, if it carries one
    const std::string& Name() const { return _name; }  // "192.168.1.20:7700"
    bool IsPlayersMachine() const;                     // or else a server with a certificate

private:
    std::string _uri, _name;
};
