// The login to one game server. It lies in the system's protected storage, never in a plain file, and is in no log.
#pragma once
#include "gamedata/storage/LocalJsonStorage.h"

class LoginToken {
public:
    // Every server's storage has its own.
    explicit LoginToken(const LocalJsonStorage& storage);

    bool IsHeld() const { return !_token.empty(); }
    const std::string& Token() const { return _token; }
    void Save(const std::string& token);

private:
    void TakeOverPlainFile(const LocalJsonStorage& storage);
    std::string _key, _token;
};
