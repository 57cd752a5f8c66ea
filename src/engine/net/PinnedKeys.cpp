#include "engine/net/PinnedKeys.h"

#include <openssl/sha.h>
#include <openssl/x509.h>

#include <array>
#include <map>
#include <mutex>

#include "engine/data/Base64.h"

static std::mutex Mutex;
static auto& Keys() {
    static auto& keys = *new std::map<std::string, std::string, std::less<>>;  // by "https://host:port"
    return keys;
}

// Without the usual port, which some write and others leave out.
static std::string_view OriginOf(std::string_view url) {
    const auto host = url.find("://");
    if (host == url.npos) return url;
    url = url.substr(0, url.find_first_of("/?#", host + 3));
    if (url.starts_with("https:") && url.ends_with(":443")) url.remove_suffix(4);
    return url;
}

std::string PinnedKeys::Trust(const std::string& address) {
    const auto mark = address.find('#');
    if (mark == address.npos) return address;
    const std::scoped_lock lock(Mutex);
    Keys().insert_or_assign(std::string(OriginOf(address)), address.substr(mark + 1));
    return address.substr(0, mark);
}

std::string PinnedKeys::Of(std::string_view url) {
    const std::scoped_lock lock(Mutex);
    const auto found = Keys().find(OriginOf(url));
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
