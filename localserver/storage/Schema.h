// The server's database with all its tables. A later version adds its steps behind the others: each database remembers
// how many it has had.
#pragma once
#include "localserver/storage/Sqlite.h"

class ServerDatabase : public Sqlite {
public:
    // Makes the folder where there is none, for its owner alone: tokens and addresses are nobody else's business.
    explicit ServerDatabase(const std::string& folder);
};
