#include "backend/LoginToken.h"

#include <filesystem>

#include "engine/services/ProtectedStorage.h"

static constexpr const char* FileName = "GameServerClient.SaveData";

struct SaveData {
    std::string Token;
    FIELDS(SaveData, Token)
};

LoginToken::LoginToken(const LocalJsonStorage& storage) : _key(storage.GetFullFilePath(FileName)) {
    TakeOverPlainFile(storage);
    _token = ProtectedStorage::Load(_key).value_or("");
}

// Early versions of the game kept it in the clear.
void LoginToken::TakeOverPlainFile(const LocalJsonStorage& storage) {
    if (!std::filesystem::exists(storage.GetFullFilePath(FileName))) return;
    const auto token = storage.LoadOrCreate<SaveData>(FileName).Data.Token;
    if (!token.empty()) Save(token);
    storage.Delete(FileName);
}

void LoginToken::Save(const std::string& token) {
    _token = token;
    ProtectedStorage::Save(_key, token);
}
