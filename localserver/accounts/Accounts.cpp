#include "localserver/accounts/Accounts.h"

#include <random>

#include "engine/data/Hash.h"

#define ACCOUNT "SELECT id, username, language, email, session_id FROM accounts "

// "m***@harbour.example"
CredentialsDto AccountRecord::Credentials() const {
    const auto at = email.find('@');
    return {!email.empty(), email.empty() ? "" : email.substr(0, 1) + "***" + email.substr(std::min(at, email.size()))};
}

std::string Accounts::Secret() {
    std::random_device source;  // the system's own
    std::string secret;
    while (secret.size() < 64) secret += fmt::format("{:08x}", source());
    return secret;
}

AccountRecord Accounts::Create(const std::string& username, Language language, const std::string& email) {
    AccountRecord record{{Uuid::Random(), username, {}, language}, email, {}};
    _database.Run("INSERT INTO accounts (id, username, language, email) VALUES (?, ?, ?, nullif(?, ''))",
                  record.account.Id.Id(), username, int(language), email);
    return record;
}

static std::optional<AccountRecord> Next(Sqlite::Rows& rows) {
    if (!rows.Next()) return std::nullopt;
    return AccountRecord{{rows.Text(0), rows.Text(1), {}, Language(rows.Number(2))}, rows.Text(3), rows.Text(4)};
}
std::optional<AccountRecord> Accounts::Read(Sqlite::Rows rows) { return Next(rows); }
std::optional<AccountRecord> Accounts::FindByToken(std::string_view token) {
    return Read(_database.Query(ACCOUNT "WHERE id = (SELECT account FROM tokens WHERE hash = ?)", HashOf(token)));
}
std::optional<AccountRecord> Accounts::FindByEmail(std::string_view email) {
    return Read(_database.Query(ACCOUNT "WHERE email = ?", email));
}
std::optional<AccountRecord> Accounts::Find(const Uuid& id) {
    return Read(_database.Query(ACCOUNT "WHERE id = ?", id.Id()));
}

std::vector<AccountRecord> Accounts::SignedIn() {
    std::vector<AccountRecord> all;
    auto rows = _database.Query(
        ACCOUNT "WHERE id IN (SELECT account FROM tokens) ORDER BY session_id = '', username COLLATE NOCASE");
    while (auto record = Next(rows)) all.push_back(std::move(*record));
    return all;
}

void Accounts::Save(const AccountRecord& record) {
    _database.Run("UPDATE accounts SET username = ?, language = ?, email = nullif(?, ''), session_id = ? WHERE id = ?",
                  record.account.Username, int(record.account.Language), record.email, record.sessionId,
                  record.account.Id.Id());
}

void Accounts::Delete(const Uuid& id) { _database.Run("DELETE FROM accounts WHERE id = ?", id.Id()); }

bool Accounts::IsNameTaken(std::string_view username, const Uuid& who) {
    return _database.Query("SELECT 1 FROM accounts WHERE username = ? AND id <> ?", username, who.Id()).Next();
}

std::string Accounts::IssueToken(const AccountRecord& record) {
    auto token = Secret();
    _database.Run("INSERT INTO tokens (hash, account, is_secure) VALUES (?, ?, ?)", HashOf(token),
                  record.account.Id.Id(), !record.email.empty());
    return token;
}
void Accounts::ExpireTokens(const Uuid& account) {
    _database.Run("DELETE FROM tokens WHERE account = ?", account.Id());
}
void Accounts::ExpireInsecureTokens(const Uuid& account) {
    // A guest who lost the last token could never come back.
    _database.Run(
        "DELETE FROM tokens WHERE NOT is_secure AND account = (SELECT id FROM accounts WHERE id = ? AND email <> '')",
        account.Id());
}
void Accounts::MarkTokensInsecure(const Uuid& account) {
    _database.Run("UPDATE tokens SET is_secure = 0 WHERE account = ?", account.Id());
}
