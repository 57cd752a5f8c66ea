// The login to one game server. It lies in the system's protected storage; that of a server whose data lie on this
// machine lies beside them, sealed, so that whoever moves their folder plays on. It is in no plain file and in no log.
#pragma once
#include "engine/services/SecretFile.h"
#include "gamedata/storage/LocalJsonStorage.h"

class LoginToken {
public:
    // Every server's storage has its own. Throws KeyringError where nobody can say whether there is one.
    explicit LoginToken(const LocalJsonStorage& storage, const std::string& serverData = "");

    bool IsHeld() const { return !_token.empty(); }
    const std::string& Token() const { return _token; }
    void Save(const std::string& token);

    // For data that are about to be made: no login to them lies anywhere yet.
    static void BeginBeside(const std::string& serverData);

private:
    std::optional<std::string> Load() const;
    void TakeOverPlainFile(const LocalJsonStorage& storage);
    void TakeOverOldName(const LocalJsonStorage& storage);
    std::optional<SecretFile> _besideData;
    std::string _key, _token;
};
