/*
 * Keeps a server's login token and the ids of open guest registrations, either in ProtectedStorage
 * or, when a data path is given, in a sealed file beside those data. The constructor first moves a
 * plain file's token over and then loads both secrets; from then on the fields answer and changes
 * are written through. Both secrets share the private Load and Save, under keys that differ by a
 * suffix.
 */
#include "backend/LoginToken.h"

#include <algorithm>
#include <filesystem>

#include "engine/services/Folders.h"

static constexpr const char *FileName = "GameServerClient.SaveData", *Registrations = ".Registrations";

struct SaveData {
    std::string Token;
    FIELDS(SaveData, Token)
};

static std::string PathBeside(const std::string& serverData) { return serverData + "/login"; }
static SecretFile FileBeside(const std::string& serverData) {
    return {PathBeside(serverData), PathBeside(serverData) + ".key"};
}

// The storage is named by its server. Where the player's files lie may change.
static std::string KeyIn(const LocalJsonStorage& storage) {
    // Relative, so that the key outlives a move of the persistent folder: with /p as that folder
    // and a storage in /p/servers/a it is servers/a/GameServerClient.SaveData.
    const auto scope = std::filesystem::path(storage.GetDirectoryInfo()).lexically_relative(Folders::Persistent());
    return scope / FileName;
}

LoginToken::LoginToken(const LocalJsonStorage& storage, const std::string& serverData) : _key(KeyIn(storage)) {
    if (!serverData.empty()) _besideData = FileBeside(serverData);
    // A login file that is already there, even an empty one, keeps a login under the old name from
    // being taken over.
    const bool hasBegun = _besideData && std::filesystem::exists(PathBeside(serverData));
    TakeOverPlainFile(storage);
    if (const auto token = Load(_key))
        _token = *token;
    else if (!hasBegun)
        TakeOverOldName(storage);
    if (const auto registrations = Load(_key + Registrations))
        _registrations = JsonSerialisation::Deserialize<decltype(_registrations)>(*registrations);
}

std::optional<std::string> LoginToken::Load(const std::string& key) const {
    if (!_besideData) return ProtectedStorage::Load(key);
    const auto all = _besideData->Load();
    const auto found = all.find(key);
    return found == all.end() ? std::nullopt : found->second;
}

// The first versions of the game kept it in the clear.
void LoginToken::TakeOverPlainFile(const LocalJsonStorage& storage) {
    if (!std::filesystem::exists(storage.GetFullFilePath(FileName))) return;
    const auto token = storage.LoadOrCreate<SaveData>(FileName).Data.Token;
    if (!token.empty()) Save(token);
    // Comes after Save: if that throws, the plain file is still there for the next start.
    storage.Delete(FileName);
}

// Later ones named it by the whole path of that file.
void LoginToken::TakeOverOldName(const LocalJsonStorage& storage) {
    const auto name = storage.GetFullFilePath(FileName);
    const auto token = ProtectedStorage::Load(name);
    if (!token) return;
    Save(*token);
    ProtectedStorage::Delete(name);
}

void LoginToken::Save(const std::string& token) {
    _token = token;
    Save(_key, token);
}

void LoginToken::Save(const std::string& key, const std::string& secret) {
    if (!_besideData) return ProtectedStorage::Save(key, secret);
    // The file is rewritten whole, so the other keys have to be read first or they would be lost.
    auto all = _besideData->Load();
    all[key] = secret;
    _besideData->Save(all);
}

std::string LoginToken::RegistrationOf(const std::string& name) const {
    const auto found = std::ranges::find(_registrations, name, &Registration::Name);
    return found == _registrations.end() ? std::string() : found->Id;
}
std::string LoginToken::NameAskedFor() const {
    return _registrations.empty() ? std::string() : _registrations.back().Name;
}
void LoginToken::KeepRegistration(const std::string& name, const std::string& id) {
    _registrations.push_back({name, id});
    SaveRegistrations();
}
void LoginToken::ForgetRegistration(const std::string& name) {
    // Drops all entries of that name, and writes only if there was one.
    if (std::erase_if(_registrations, [&](const auto& one) { return one.Name == name; }) > 0) SaveRegistrations();
}
void LoginToken::SaveRegistrations() { Save(_key + Registrations, JsonSerialisation::Serialise(_registrations)); }

void LoginToken::BeginBeside(const std::string& serverData) { FileBeside(serverData).Save({}); }
bool LoginToken::LiesBeside(const std::string& serverData) {
    if (!std::filesystem::exists(PathBeside(serverData))) return false;
    const auto file = FileBeside(serverData);
    // Registration keys end in .Registrations and so do not match: a guest's open request is no
    // login, nor is an empty token.
    return !file.IsReadable() || std::ranges::any_of(file.Load(), [](const auto& secret) {
        return secret.first.ends_with(FileName) && secret.second && !secret.second->empty();
    });
}
