#include "localserver/storage/Schema.h"

#include <array>
#include <filesystem>

// Everything that belongs to an account goes with it.
static constexpr std::array Steps{
    R"(
    CREATE TABLE settings (name TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID;
    CREATE TABLE accounts (
        id TEXT PRIMARY KEY, username TEXT NOT NULL UNIQUE COLLATE NOCASE, language INTEGER NOT NULL,
        email TEXT UNIQUE COLLATE NOCASE, session_id TEXT NOT NULL DEFAULT ''
    ) WITHOUT ROWID;
    CREATE TABLE tokens (
        hash TEXT PRIMARY KEY, account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, is_secure INTEGER NOT NULL
    ) WITHOUT ROWID;
    CREATE INDEX tokens_by_account ON tokens (account);
    CREATE TABLE progress (
        account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, part TEXT NOT NULL, value TEXT NOT NULL,
        PRIMARY KEY (account, part)
    ) WITHOUT ROWID;
    CREATE TABLE mails (
        id TEXT PRIMARY KEY, account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, definition TEXT NOT NULL,
        content TEXT NOT NULL, is_read INTEGER NOT NULL DEFAULT 0, is_waiting INTEGER NOT NULL,
        is_deleted INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL, UNIQUE (account, definition)
    ) WITHOUT ROWID;
    )",
    R"(
    CREATE TABLE ghosts (
        id TEXT PRIMARY KEY, account TEXT REFERENCES accounts ON DELETE CASCADE, driver TEXT NOT NULL,
        race TEXT NOT NULL, car TEXT NOT NULL, build TEXT NOT NULL, rank INTEGER NOT NULL, score REAL NOT NULL,
        finished_at REAL NOT NULL, side INTEGER NOT NULL, created_at INTEGER NOT NULL, UNIQUE (account, race, car)
    ) WITHOUT ROWID;
    CREATE INDEX ghosts_by_race ON ghosts (race, created_at);
    CREATE TABLE shares (
        id TEXT PRIMARY KEY, kind INTEGER NOT NULL, account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE,
        build TEXT NOT NULL, views INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL
    ) WITHOUT ROWID;
    CREATE INDEX shares_by_account ON shares (account);
    )",
    R"(
    CREATE TABLE answers (
        number INTEGER PRIMARY KEY, call TEXT NOT NULL UNIQUE, account TEXT REFERENCES accounts ON DELETE CASCADE,
        answer TEXT NOT NULL
    );
    CREATE INDEX answers_by_account ON answers (account, number);
    )",
    // What a ghost's car can do there at best is known of those of the house.
    R"(
    ALTER TABLE ghosts ADD COLUMN best REAL;
    DROP INDEX ghosts_by_race;
    CREATE INDEX ghosts_by_score ON ghosts (race, score);
    CREATE INDEX ghosts_of_house ON ghosts (race, rank) WHERE account IS NULL;
    )",
};

// Opening a file would make one where there is none, and throw away what lies beside one of no length.
DatabaseState ServerDatabase::StateOf(const std::string& file) {
    if (!std::filesystem::exists(file) || std::filesystem::is_empty(file)) return DatabaseState::Empty;
    try {
        Sqlite opened(file);
        auto faults = opened.Query("PRAGMA quick_check(1)");
        if (!faults.Next() || faults.Text(0) != "ok") return DatabaseState::Damaged;
        const bool hasPlayers = opened.Query("SELECT 1 FROM sqlite_schema WHERE name = 'accounts'").Next();
        return hasPlayers ? DatabaseState::Sound : DatabaseState::Empty;
    } catch (const SqliteError& error) {
        if (!error.IsDamaged()) throw;
        return DatabaseState::Damaged;
    }
}

static std::string FileIn(const std::string& folder) {
    std::filesystem::create_directories(folder);
    return folder + "/server.sqlite";
}

ServerDatabase::ServerDatabase(const std::string& folder) : Sqlite(FileIn(folder)) {
    Transaction transaction(*this);
    std::int64_t done = 0;
    {
        auto rows = Query("PRAGMA user_version");
        if (rows.Next()) done = rows.Number(0);
    }
    if (done > std::int64_t(Steps.size()))
        throw std::runtime_error("The server's data was written by a newer version of the game");
    for (auto step = std::size_t(done); step < Steps.size(); ++step) RunScript(Steps[step]);
    RunScript("PRAGMA user_version = " + std::to_string(Steps.size()));
    transaction.Commit();
}
