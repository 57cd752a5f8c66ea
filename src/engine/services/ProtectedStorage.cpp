/*
 * Keeps secrets in the keyring and falls back to the encrypted file when the keyring fails. The
 * file also serves as an index: a name without a text marks a secret that went to the keyring.
 * Load uses that mark to tell a lost keyring from a secret that was never saved.
 */
#include "engine/services/ProtectedStorage.h"

#include "engine/core/Log.h"
#include "engine/services/Folders.h"
#include "engine/services/SecretFile.h"

static SecretFile TheFile() { return {Folders::Persistent() + "/secrets", Folders::Settings() + "/secrets.key"}; }

std::optional<std::string> ProtectedStorage::Load(const std::string& key) {
    const auto all = TheFile().Load();
    const auto inFile = all.find(key);
    const bool isInKeyring = inFile != all.end() && !inFile->second;
    std::optional<std::string> secret;
    try {
        secret = Keyring::Current.Find(key);
    } catch (const KeyringError& error) {
        // Without any keyring an unmarked name is simply absent or in the file, but a marked one
        // must not pass for missing.
        if (error.isThere || isInKeyring) throw;
    }
    // What is in the file is newer: saving to the keyring takes it out.
    return inFile != all.end() && inFile->second ? inFile->second : secret;
}

void ProtectedStorage::Save(const std::string& key, const std::string& secret) {
    auto all = TheFile().Load();
    try {
        Keyring::Current.Keep(key, secret);
        // The mark is set only after Keep has succeeded.
        all[key] = std::nullopt;
    } catch (const KeyringError& error) {
        if (error.isThere) Log::Warning(std::string("The keyring does not take a secret: ") + error.what());
        all[key] = secret;
    }
    TheFile().Save(all);
}

void ProtectedStorage::Delete(const std::string& key) {
    auto all = TheFile().Load();
    if (all.erase(key) > 0) TheFile().Save(all);
    try {
        Keyring::Current.Forget(key);
    } catch (const KeyringError& error) {
        if (error.isThere) throw;
    }
}

bool ProtectedStorage::IsDamaged() { return TheFile().IsDamaged(); }
