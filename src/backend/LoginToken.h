// The login to one game server. It lies in the system's protected storage; that of a server whose data lie on this
// machine lies beside them, sealed, so that whoever moves their folder plays on. It is in no plain file and in no log.
#pragma once
#include "engine/services/ProtectedStorage.h"
#include "engine/services/SecretFile.h"
#include "gamedata/storage/LocalJsonStorage.h"

class LoginToken {
public:
    // Every server's storage has its own. Throws KeyringError where nobody can say whether there is one.
    explicit LoginToken(const LocalJsonStorage& storage, const std::string& serverData = "");

    bool IsHeld() const { return !_token.empty(); }
    const std::string& Token() const { return _token; }
    // Somebody may have had one, and nobody can read it.
    bool IsLost() const {
        return _besideData ? !_besideData->IsReadable() : !IsHeld() && ProtectedStorage::IsDamaged();
    }
    bool LiesBesideData() const { return _besideData.has_value(); }
    void Save(const std::string& token);

    // Names that guests have asked for, until an answer comes, with the ids of those calls: they open the logins.
    std::string RegistrationOf(const std::string& name) const;  // or nothing
    std::string NameAskedFor() const;                           // the last one, or nothing
    void KeepRegistration(const std::string& name, const std::string& id);
    void ForgetRegistration(const std::string& name);

    // For data that are about to be made: no login to them lies anywhere yet.
    static void BeginBeside(const std::string& serverData);
    // Whether somebody has one to these data. A file that nobody can read held one.
    static bool LiesBeside(const std::string& serverData);

private:
    std::optional<std::string> Load(const std::string& key) const;
    void Save(const std::string& key, const std::string& secret);
    struct Registration {
        std::string Name, Id;
        FIELDS(Registration, Name, Id)
    };
    void SaveRegistrations();
    void TakeOverPlainFile(const LocalJsonStorage& storage);
    void TakeOverOldName(const LocalJsonStorage& storage);
    std::optional<SecretFile> _besideData;
    std::string _key, _token;
    std::vector<Registration> _registrations;
};
