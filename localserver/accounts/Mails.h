// The mailboxes of all players. Each mail pays once.
#pragma once
#include "localserver/storage/Sqlite.h"
#include "model/metagame/MailDefinition.h"
#include "model/wire/AccountDto.h"
#include "model/wire/MailDto.h"

class Mails {
public:
    explicit Mails(Sqlite& database) : _database(database) {}

    // What the content has for the occasion, in the player's language. Each of its mails comes at most once.
    void Send(const AccountDto& account, MailOccasion occasion, DateTime now, int carLevelIndex = 0);

    std::vector<MailDto> All(const Uuid& account);  // the newest first
    std::optional<MailDto> Find(const Uuid& account, const Uuid& id);
    MailboxStatsDto Stats(const Uuid& account);
    void MarkAsRead(const Uuid& account, const Uuid& id);
    void MarkAsCollected(const Uuid& account, const Uuid& id);
    bool Delete(const Uuid& account, const Uuid& id);   // false: the player never had such a mail
    void MendTimes(const Uuid& account, DateTime now);  // the clock may have been ahead: newer ones would lie below

private:
    static std::vector<MailDto> Read(Sqlite::Rows rows);
    Sqlite& _database;
};
