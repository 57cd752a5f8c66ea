// A small encrypted file of named secrets.
#pragma once
#include <map>
#include <optional>
#include <string>

class SecretFile {
public:
    SecretFile(std::string path, std::string keyPath) : _path(std::move(path)), _keyPath(std::move(keyPath)) {}

    using Secrets = std::map<std::string, std::optional<std::string>>;  // by name; without a text, it lies elsewhere
    Secrets Load() const;  // none where the file is missing, damaged or of another key
    void Save(const Secrets& secrets) const;
    bool IsReadable() const;
    bool IsDamaged() const;  // there, and not readable; saving sets it aside

private:
    std::string Key() const;
    std::optional<std::string> Open() const;
    std::string _path, _keyPath;
};
