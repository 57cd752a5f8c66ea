#include "engine/data/Hash.h"

#include <openssl/crypto.h>
#include <openssl/sha.h>

// Begun before any thread, it ends after all of them.
[[maybe_unused]] static const int IsReady = OPENSSL_init_crypto(0, nullptr);

std::string HashOf(std::string_view bytes) {
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest);
    std::string text;
    for (const auto byte : digest)
        for (const int digit : {byte >> 4, byte & 15}) text += "0123456789abcdef"[digit];
    return text;
}
