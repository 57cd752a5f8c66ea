#include "engine/services/ProtectedStorage.h"

#include <libsecret/secret.h>

#include "engine/services/Folders.h"
#include "engine/services/SecretFile.h"

namespace {

const SecretSchema Schema{"program.secret",
                          SECRET_SCHEMA_NONE,
                          {{"program", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"key", SECRET_SCHEMA_ATTRIBUTE_STRING}, {}},
                          0,
                          nullptr,
                          nullptr,
                          nullptr,
                          nullptr,
                          nullptr,
                          nullptr,
                          nullptr};

SecretFile TheFile() { return {Folders::Persistent() + "/secrets", Folders::Settings() + "/secrets.key"}; }

void Forget(const std::string& key) {
    auto all = TheFile().Load();
    if (all.erase(key) > 0) TheFile().Save(all);
}

// Whether there was a keyring to answer. Every call takes an error first.
template<class Call>
bool Ask(Call call) {
    GError* error = nullptr;
    call(&error);
    const bool hasAnswer = !error;
    g_clear_error(&error);
    return hasAnswer;
}

}  // namespace

// What is in the file is newer: saving to the keyring takes it out.
std::optional<std::string> ProtectedStorage::Load(const std::string& key) {
    const auto all = TheFile().Load();
    if (const auto found = all.find(key); found != all.end()) return found->second;
    std::optional<std::string> secret;
    Ask([&](GError** error) {
        char* found = secret_password_lookup_sync(&Schema, nullptr, error, "program", Folders::ProgramName().c_str(),
                                                  "key", key.c_str(), nullptr);
        if (found) secret = found;
        secret_password_free(found);
    });
    return secret;
}

void ProtectedStorage::Save(const std::string& key, const std::string& secret) {
    const auto label = Folders::ProgramName() + ": " + key;
    const bool hasKeyring = Ask([&](GError** error) {
        secret_password_store_sync(&Schema, SECRET_COLLECTION_DEFAULT, label.c_str(), secret.c_str(), nullptr, error,
                                   "program", Folders::ProgramName().c_str(), "key", key.c_str(), nullptr);
    });
    if (hasKeyring) return Forget(key);
    auto all = TheFile().Load();
    all[key] = secret;
    TheFile().Save(all);
}

void ProtectedStorage::Delete(const std::string& key) {
    Ask([&](GError** error) {
        secret_password_clear_sync(&Schema, nullptr, error, "program", Folders::ProgramName().c_str(), "key",
                                   key.c_str(), nullptr);
    });
    Forget(key);
}
