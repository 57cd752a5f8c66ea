// The server's database with all its tables. A later version adds its steps behind the others: each database remembers
// how many it has had.
#pragma once
#include "localserver/storage/Sqlite.h"

enum class DatabaseState { Sound, Empty, Damaged };

class ServerDatabase : public Sqlite {
public:
    // Empty where it is missing, too, or has no table of players.
    static DatabaseState StateOf(const std::string& file);

    // Makes the folder where there is none, and keeps it for its owner alone: tokens and addresses are nobody else's
    // business.
    explicit ServerDatabase(const std::string& folder);
};
