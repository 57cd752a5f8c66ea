#include "localserver/accounts/Mails.h"

#include "gamedata/GameDatabase.h"
#include "gamedata/json/JsonSerialisation.h"

#define MAIL "SELECT id, content, is_read, is_waiting, created_at FROM mails WHERE account = ? AND NOT is_deleted "

void Mails::Send(const AccountDto& account, MailOccasion occasion, DateTime now, int carLevelIndex) {
    for (const auto& mail : GameDatabase::GetAllElementsNonAlloc<MailDefinition>()) {
        if (mail->SentOn != occasion || mail->CarLevelIndex > carLevelIndex) continue;
        const auto& letter = mail->In(account.Language);
        const MailContentDto content{letter.Subject, letter.Body, mail->AttachedRewards};
        _database.Run(
            "INSERT OR IGNORE INTO mails (id, account, definition, content, is_waiting, created_at) "
            "VALUES (?, ?, ?, ?, ?, ?)",
            Uuid::Random().Id(), account.Id.Id(), mail->GetId(), JsonSerialisation::Serialise(content),
            !content.AttachedRewards.empty(), now.time_since_epoch().count());
    }
}

std::vector<MailDto> Mails::Read(Sqlite::Rows rows) {
    std::vector<MailDto> mails;
    while (rows.Next())
        mails.push_back({rows.Text(0), JsonSerialisation::Deserialize<MailContentDto>(rows.Text(1)),
                         rows.Number(2) != 0, rows.Number(3) != 0, DateTime(TimeSpan(rows.Number(4)))});
    return mails;
}
std::vector<MailDto> Mails::All(const Uuid& account) {
    return Read(_database.Query(MAIL "ORDER BY created_at DESC, id", account.Id()));
}
std::optional<MailDto> Mails::Find(const Uuid& account, const Uuid& id) {
    auto found = Read(_database.Query(MAIL "AND id = ?", account.Id(), id.Id()));
    return found.empty() ? std::nullopt : std::optional(std::move(found.front()));
}

MailboxStatsDto Mails::Stats(const Uuid& account) {
    auto rows = _database.Query(
        "SELECT count(*) FILTER (WHERE NOT is_read), count(*), count(*) FILTER (WHERE is_waiting) FROM mails "
        "WHERE account = ? AND NOT is_deleted",
        account.Id());
    rows.Next();
    return {std::int32_t(rows.Number(0)), std::int32_t(rows.Number(1)), std::int32_t(rows.Number(2))};
}

void Mails::MarkAsRead(const Uuid& account, const Uuid& id) {
    _database.Run("UPDATE mails SET is_read = 1 WHERE account = ? AND id = ?", account.Id(), id.Id());
}
void Mails::MarkAsCollected(const Uuid& account, const Uuid& id) {
    _database.Run("UPDATE mails SET is_read = 1, is_waiting = 0 WHERE account = ? AND id = ?", account.Id(), id.Id());
}
void Mails::MendTimes(const Uuid& account, DateTime now) {
    _database.Run("UPDATE mails SET created_at = ?1 WHERE account = ?2 AND created_at > ?1",
                  now.time_since_epoch().count(), account.Id());
}
// Its row stays, so that it is never sent again.
bool Mails::Delete(const Uuid& account, const Uuid& id) {
    return _database.Run("UPDATE mails SET is_deleted = 1 WHERE account = ? AND id = ?", account.Id(), id.Id()) > 0;
}
