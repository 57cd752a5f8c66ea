// Who plays here, and the tokens by which the server knows them. A token is a secret: only its hash is kept, so that
// nobody who reads the database can play as somebody else.
#pragma once
#include <optional>

#include "localserver/storage/Sqlite.h"
#include "model/wire/AccountDto.h"

struct AccountRecord {
    AccountDto account;
    std::string email;      // none for guests
    std::string sessionId;  // of the game that plays as this account now

    CredentialsDto Credentials() const;
};

class Accounts {
public:
    explicit Accounts(Sqlite& database) : _database(database) {}

    AccountRecord Create(const std::string& username, Language language, const std::string& email);
    std::optional<AccountRecord> FindByToken(std::string_view token);
    std::optional<AccountRecord> FindByEmail(std::string_view email);
    std::optional<AccountRecord> Find(const Uuid& id);
    void Save(const AccountRecord& record);
    void Delete(const Uuid& id);

    std::vector<AccountRecord> SignedIn();  // who has a token somewhere; last those who have never played
    bool IsNameTaken(std::string_view username, const Uuid& who);  // by somebody else, in whatever case

    std::string IssueToken(const AccountRecord& record);
    void ExpireTokens(const Uuid& account);
    void ExpireInsecureTokens(const Uuid& account);  // those from before an e-mail address was connected, if one is
    void MarkTokensInsecure(const Uuid& account);

    static std::string Secret();  // 32 random bytes in hexadecimal digits

private:
    std::optional<AccountRecord> Read(Sqlite::Rows rows);
    Sqlite& _database;
};
