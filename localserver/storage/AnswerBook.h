// What calls that changed something were answered, for games that missed it and ask again with the same id.
//
// An answer may hold a login. It is encrypted with its call's id, of which only a hash is kept: nobody reads it who did
// not make the call.
#pragma once
#include <optional>

#include "localserver/storage/Sqlite.h"

class AnswerBook {
public:
    explicit AnswerBook(Sqlite& database) : _database(database) {}

    static bool IsId(std::string_view id);  // long enough that nobody comes upon another's

    // Calls without an id are neither found nor kept.
    std::optional<std::string> Find(const std::string& id);
    // The newest of each account stay, and of those that came without a login. An account that the call has deleted
    // counts as none.
    void Keep(const std::string& id, const std::string& account, const std::string& answer);

private:
    Sqlite& _database;
};
