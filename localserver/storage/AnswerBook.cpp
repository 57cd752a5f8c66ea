#include "localserver/storage/AnswerBook.h"

#include "engine/data/Hash.h"
#include "engine/data/Seal.h"

static constexpr int MostOfPlayer = 50, MostOfVisitors = 10'000;

static std::string KeyOf(const std::string& id) { return HashOf("answer " + id).substr(0, Seal::KeySize); }

bool AnswerBook::IsId(std::string_view id) { return id.size() >= 32 && id.size() <= 64; }

std::optional<std::string> AnswerBook::Find(const std::string& id) {
    if (id.empty()) return {};
    auto rows = _database.Query("SELECT answer FROM answers WHERE call = ?", HashOf(id));
    return rows.Next() ? Seal::Open(rows.Text(0), KeyOf(id)) : std::nullopt;
}

void AnswerBook::Keep(const std::string& id, const std::string& account, const std::string& answer) {
    if (id.empty()) return;
    _database.Run("INSERT INTO answers (call, account, answer) VALUES (?, (SELECT id FROM accounts WHERE id = ?), ?)",
                  HashOf(id), account, Seal::Close(answer, KeyOf(id)));
    _database.Run(
        "DELETE FROM answers WHERE account IS nullif(?, '') AND number <= "
        "(SELECT number FROM answers WHERE account IS nullif(?, '') ORDER BY number DESC LIMIT 1 OFFSET ?)",
        account, account, account.empty() ? MostOfVisitors : MostOfPlayer);
}
