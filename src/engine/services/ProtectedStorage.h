// Secrets such as login tokens. They lie in the system's keyring; where there is none, in a file that only its owner
// can read, encrypted with a key that lies elsewhere. Never in the clear.
#pragma once
#include <optional>
#include <string>

class ProtectedStorage {
public:
    static std::optional<std::string> Load(const std::string& key);
    static void Save(const std::string& key, const std::string& secret);  // throws where it can be kept nowhere
    static void Delete(const std::string& key);
};
