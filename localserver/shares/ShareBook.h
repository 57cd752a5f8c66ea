// What players show each other by a link: builds and photos.
#pragma once
#include "backend/wire/Responses.h"
#include "localserver/storage/Sqlite.h"

enum class ShareKind { Build, Photo };

struct Share {
    std::string account;
    CarBuild build;  // of a build
    int views = 0;
    DateTime createdAt = NoDate;
};

class ShareBook {
public:
    explicit ShareBook(Sqlite& database) : _database(database) {}

    bool Has(const std::string& id);  // of whatever kind
    void Add(ShareKind kind, const std::string& id, const Share& share);
    std::optional<Share> Look(ShareKind kind, const std::string& id);  // counts as a view

private:
    Sqlite& _database;
};
