// The progress of all players: in the database, and those who play in memory, too.
#pragma once
#include <list>

#include "localserver/progress/Progress.h"
#include "localserver/storage/Sqlite.h"

class ProgressBook {
public:
    explicit ProgressBook(Sqlite& database) : _database(database) {}

    Progress& Of(const Uuid& account);
    void Write(const Uuid& account, const Progress& progress);  // what changed, within the transaction of the request
    void Forget(const Uuid& account);                           // the transaction failed: the database knows better

private:
    static constexpr std::size_t MostInMemory = 2000;
    struct Entry {
        std::string account;
        std::unique_ptr<Progress> progress;
    };
    Progress& Keep(const Uuid& account, std::unique_ptr<Progress> progress);

    Sqlite& _database;
    std::list<Entry> _latest;  // who asked last comes first
    std::unordered_map<std::string, std::list<Entry>::iterator> _byAccount;
};
