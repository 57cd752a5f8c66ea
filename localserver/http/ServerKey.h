// The key by which games know a server that has no certificate of anybody else's. It is made at the server's first
// start; the address that players pass on carries its fingerprint (see engine/net/PinnedKeys.h).
#pragma once
#include <string>

struct ServerKey {
    std::string file;         // holds the key and its certificate
    std::string fingerprint;  // "sha256//k3v0V1Jx0hQ8...="

    static ServerKey In(const std::string& folder);
};
