// Secrets such as login tokens. They lie in the system's keyring; where there is none, in a file that only its owner
// can read, encrypted with a key that lies elsewhere. Never in the clear.
//
// A keyring that does not answer may hold the secret: that is a KeyringError, not a secret that nobody ever saved.
#pragma once
#include "engine/services/Keyring.h"

class ProtectedStorage {
public:
    static std::optional<std::string> Load(const std::string& key);
    static void Save(const std::string& key, const std::string& secret);  // throws where it can be kept nowhere
    static void Delete(const std::string& key);
    static bool IsDamaged();  // until the next secret is saved: what lay in the file is lost
};
