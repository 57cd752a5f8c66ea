#include "engine/net/PinnedKeys.h"

#include <openssl/sha.h>
#include <openssl/x509.h>

#include <array>
#include <map>
#include <mutex>

#include "engine/data/Base64.h"

static std::mutex Mutex;
static auto& Keys() {
    static auto& keys = *new std::map<std::string, std::string>;  // by the authority of their address
    return keys;
}

std::string PinnedKeys::Trust(const std::string& address) {
    const WebAddress server(address);
    if (server.key.empty()) return address;
    const std::scoped_lock lock(Mutex);
    Keys().insert_or_assign(server.authority, server.key);
    return address.substr(0, address.find('#'));
}

std::string PinnedKeys::Of(const WebAddress& address) {
    const std::scoped_lock lock(Mutex);
    const auto found = Keys().find(address.authority);
    return found == Keys().end() ? "" : found->second;
}

std::string PinnedKeys::FingerprintOf(const EVP_PKEY* key) {
    unsigned char* bytes = nullptr;
    const int size = i2d_PUBKEY(key, &bytes);
    if (size <= 0) return "";
    std::array<unsigned char, SHA256_DIGEST_LENGTH> hash{};
    SHA256(bytes, std::size_t(size), hash.data());
    OPENSSL_free(bytes);
    return "sha256//" + ToBase64({reinterpret_cast<const char*>(hash.data()), hash.size()});
}
