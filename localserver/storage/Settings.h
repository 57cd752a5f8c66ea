// What a server remembers of itself.
#pragma once
#include "localserver/storage/Sqlite.h"

class Settings {
public:
    explicit Settings(Sqlite& database) : _database(database) {}
    std::string Get(std::string_view name);  // empty where it was never set
    void Set(std::string_view name, std::string_view value);
    std::string GetOrSet(std::string_view name, std::string_view first);

private:
    Sqlite& _database;
};
