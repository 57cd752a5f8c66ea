// The mailboxes of all players. Each mail pays once.
#pragma once
#include "localserver/storage/Sqlite.h"
#include "model/wire/MailDto.h"

class Mails {
public:
    explicit Mails(Sqlite& database) : _database(database) {}

    // One of the content's mails, which a player gets at most once.
    void SendOnce(const Uuid& account, const std::string& mail, DateTime now);

    std::vector<MailDto> All(const Uuid& account);  // the newest first
    std::optional<MailDto> Find(const Uuid& account, const Uuid& id);
    MailboxStatsDto Stats(const Uuid& account);
    void MarkAsRead(const Uuid& account, const Uuid& id);
    void MarkAsCollected(const Uuid& account, const Uuid& id);
    void Delete(const Uuid& account, const Uuid& id);

private:
    static std::vector<MailDto> Read(Sqlite::Rows rows);
    Sqlite& _database;
};
