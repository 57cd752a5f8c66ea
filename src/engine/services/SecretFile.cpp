#include "engine/services/SecretFile.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <filesystem>
#include <memory>
#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/services/Files.h"

// The file: a random start value, a seal that shows any change, the content. AES-256-GCM.
constexpr int KeySize = 32, StartSize = 12, SealSize = 16;

namespace {

using Bytes = unsigned char*;
Bytes In(std::string& text, std::size_t at = 0) { return reinterpret_cast<Bytes>(text.data() + at); }

std::string RandomBytes(int size) {
    std::string bytes(std::size_t(size), '\0');
    if (RAND_bytes(In(bytes), size) != 1) throw std::runtime_error("The system gives no random numbers");
    return bytes;
}

// Encrypts or decrypts; says whether the seal fits.
bool Transform(bool encrypts, std::string& key, std::string& start, std::string& seal, std::string& content) {
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int size = 0;
    if (!EVP_CipherInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, In(key), In(start), encrypts)) return false;
    if (!encrypts) EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, SealSize, seal.data());
    if (!EVP_CipherUpdate(cipher.get(), In(content), &size, In(content), int(content.size()))) return false;
    if (!EVP_CipherFinal_ex(cipher.get(), In(content), &size)) return false;
    if (encrypts) EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, SealSize, seal.data());
    return true;
}

class PlainStyle final : public JsonStyle {};

}  // namespace

std::string SecretFile::Key() const {
    if (std::filesystem::exists(_keyPath)) {
        auto key = Files::Read(_keyPath);
        if (key.size() == KeySize) return key;
    }
    auto key = RandomBytes(KeySize);
    std::filesystem::create_directories(std::filesystem::path(_keyPath).parent_path());
    Files::Save(_keyPath, key, Files::Access::OwnerOnly);
    return key;
}

SecretFile::Secrets SecretFile::Load() const {
    if (!std::filesystem::exists(_path)) return {};
    const auto file = Files::Read(_path);
    if (file.size() >= StartSize + SealSize) {
        auto key = Key(), start = file.substr(0, StartSize), seal = file.substr(StartSize, SealSize),
             content = file.substr(StartSize + SealSize);
        if (Transform(false, key, start, seal, content)) return FromJson<Secrets>(content, PlainStyle());
    }
    Log::Warning("The file of secrets cannot be read and counts as empty");
    return {};
}

void SecretFile::Save(const Secrets& secrets) const {
    auto key = Key(), start = RandomBytes(StartSize), seal = std::string(SealSize, '\0');
    auto content = ToJson(secrets, PlainStyle());
    if (!Transform(true, key, start, seal, content)) throw std::runtime_error("The secrets cannot be encrypted");
    std::filesystem::create_directories(std::filesystem::path(_path).parent_path());
    Files::Save(_path, start + seal + content, Files::Access::OwnerOnly);
}
