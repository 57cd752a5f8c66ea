/*
 * Reads and writes a map of secrets as sealed JSON, with the key in a file of its own. Load and
 * Save both go through Key, which makes a new key when there is none of the right size. What an
 * older key sealed then no longer opens and counts as damaged.
 */
#include "engine/services/SecretFile.h"

#include <filesystem>

#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Seal.h"
#include "engine/services/Files.h"

namespace {
class PlainStyle final : public JsonStyle {};

}  // namespace

std::string SecretFile::Key() const {
    if (std::filesystem::exists(_keyPath)) {
        auto key = Files::Read(_keyPath);
        if (key.size() == Seal::KeySize) return key;
    }
    auto key = Seal::RandomKey();
    std::filesystem::create_directories(std::filesystem::path(_keyPath).parent_path());
    Files::Save(_keyPath, key, Files::Access::OwnerOnly);
    return key;
}

std::optional<std::string> SecretFile::Open() const {
    if (!std::filesystem::exists(_path)) return {};
    return Seal::Open(Files::Read(_path), Key());
}

bool SecretFile::IsReadable() const { return Open().has_value(); }
bool SecretFile::IsDamaged() const { return std::filesystem::exists(_path) && !IsReadable(); }

SecretFile::Secrets SecretFile::Load() const {
    if (!std::filesystem::exists(_path)) return {};
    if (const auto content = Open()) return FromJson<Secrets>(*content, PlainStyle());
    Log::Warning("The file of secrets cannot be read and counts as empty");
    return {};
}

void SecretFile::Save(const Secrets& secrets) const {
    // Checked before sealing, so that an unreadable file is moved away rather than overwritten. A
    // file that is merely missing is not damaged.
    if (IsDamaged()) std::filesystem::rename(_path, _path + ".corrupt");
    const auto sealed = Seal::Close(ToJson(secrets, PlainStyle()), Key());
    std::filesystem::create_directories(std::filesystem::path(_path).parent_path());
    Files::Save(_path, sealed, Files::Access::OwnerOnly);
}
