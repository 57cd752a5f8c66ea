// Servers that are known by their own key: a player's machine has no certificate that anybody else would trust. Their
// addresses carry the key's fingerprint, as they are passed on from player to player:
//
//   https://192.168.1.20:7700#sha256//k3v0V1Jx0hQ8...=
//
// What is sent to such a server goes to the owner of that key, or nowhere.
#pragma once
#include "engine/net/HttpMessage.h"
#include "engine/net/WebAddress.h"

struct evp_pkey_st;

// Whoever answers has another key, or one that nothing vouches for.
struct ForeignKeyError : HttpError {
    explicit ForeignKeyError(const std::string& message) : HttpError(Kind::NotConnected, message) {}
};

class PinnedKeys {
public:
    // The address without its fingerprint, which holds from now on for every request to that server.
    static std::string Trust(const std::string& address);
    static std::string Of(const WebAddress& address);  // empty for servers that have a certificate
    static std::string FingerprintOf(const evp_pkey_st* key);
};
