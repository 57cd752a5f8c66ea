/*
 * Encrypts and decrypts strings with OpenSSL. Close draws a start value, has Transform encrypt the
 * content in place and joins the three parts; Open cuts them apart at the same places and runs
 * Transform the other way.
 */
#include "engine/data/Seal.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

// What is sealed: a random start value, a tag that shows any change, the content. AES-256-GCM.
static constexpr std::size_t StartSize = 12, TagSize = 16;

using Bytes = unsigned char*;
static Bytes In(std::string& text) { return reinterpret_cast<Bytes>(text.data()); }

static std::string RandomBytes(std::size_t size) {
    std::string bytes(size, '\0');
    if (RAND_bytes(In(bytes), int(size)) != 1) throw std::runtime_error("The system gives no random numbers");
    return bytes;
}

// Encrypts or decrypts; says whether the tag fits.
static bool Transform(bool encrypts, std::string& key, std::string& start, std::string& tag, std::string& content) {
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int size = 0;
    if (!EVP_CipherInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, In(key), In(start), encrypts)) return false;
    // Final compares this tag when decrypting, so it must be set before. When encrypting, the tag
    // exists only after Final.
    if (!encrypts) EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, TagSize, tag.data());
    if (!EVP_CipherUpdate(cipher.get(), In(content), &size, In(content), int(content.size()))) return false;
    if (!EVP_CipherFinal_ex(cipher.get(), In(content), &size)) return false;
    if (encrypts) EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, TagSize, tag.data());
    return true;
}

std::string Seal::RandomKey() { return RandomBytes(KeySize); }

std::string Seal::Close(std::string content, std::string key) {
    // GCM must not use a start value twice with one key, so each call draws its own.
    auto start = RandomBytes(StartSize), tag = std::string(TagSize, '\0');
    if (key.size() != KeySize || !Transform(true, key, start, tag, content))
        throw std::runtime_error("A text cannot be encrypted");
    return start + tag + content;
}

std::optional<std::string> Seal::Open(const std::string& sealed, std::string key) {
    // With fewer than 12 + 16 = 28 bytes the cuts below would throw.
    if (key.size() != KeySize || sealed.size() < StartSize + TagSize) return {};
    auto start = sealed.substr(0, StartSize), tag = sealed.substr(StartSize, TagSize),
         content = sealed.substr(StartSize + TagSize);
    // On failure the content has already been overwritten with unproven text, so it is dropped.
    if (!Transform(false, key, start, tag, content)) return {};
    return content;
}
