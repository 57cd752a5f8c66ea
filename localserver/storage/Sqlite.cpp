#include "localserver/storage/Sqlite.h"

#include <sqlite3.h>

#include "engine/services/Files.h"

static void Check(sqlite3* handle, int code) {
    if (code != SQLITE_OK && code != SQLITE_ROW && code != SQLITE_DONE) throw SqliteError(code, sqlite3_errmsg(handle));
}

bool SqliteError::IsStorageFull() const { return (code & 0xFF) == SQLITE_FULL || (code & 0xFF) == SQLITE_IOERR; }
bool IsForWantOfRoom(const std::exception& failure) {
    if (const auto* database = dynamic_cast<const SqliteError*>(&failure)) return database->IsStorageFull();
    const auto* file = dynamic_cast<const std::system_error*>(&failure);
    return file && Files::IsDiskFull(*file);
}
bool SqliteError::IsForbidden() const { return (code & 0xFF) == SQLITE_READONLY || (code & 0xFF) == SQLITE_CANTOPEN; }
bool SqliteError::IsDamaged() const { return (code & 0xFF) == SQLITE_CORRUPT || (code & 0xFF) == SQLITE_NOTADB; }
bool SqliteError::IsInUse() const { return (code & 0xFF) == SQLITE_BUSY; }

void Sqlite::Close::operator()(sqlite3* handle) const { sqlite3_close(handle); }

Sqlite::Sqlite(const std::string& file) {
    sqlite3* handle = nullptr;
    const auto check = [&](int code) {
        if (code != SQLITE_OK) throw SqliteError(code, file + ": " + sqlite3_errmsg(handle));
    };
    const int code = sqlite3_open(file.c_str(), &handle);
    _handle.reset(handle);
    check(code);
    if (sqlite3_db_readonly(handle, "main") == 1)  // later it would say something else
        throw SqliteError(SQLITE_READONLY, file + ": " + sqlite3_errstr(SQLITE_READONLY));
    sqlite3_busy_timeout(handle, 1000);  // somebody may be about to leave
    check(sqlite3_exec(handle,
                       "PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; "
                       "PRAGMA foreign_keys = ON; PRAGMA cache_size = -65536",  // KiB: a thousand players at once
                       nullptr, nullptr, nullptr));
}

Sqlite::~Sqlite() {
    for (const auto& [sql, statement] : _statements) sqlite3_finalize(statement);
}

void Sqlite::RunScript(const std::string& sql) {
    Check(_handle.get(), sqlite3_exec(_handle.get(), sql.c_str(), nullptr, nullptr, nullptr));
}

sqlite3_stmt* Sqlite::Prepare(std::string_view sql) {
    auto& statement = _statements[std::string(sql)];
    if (!statement)
        Check(_handle.get(), sqlite3_prepare_v2(_handle.get(), sql.data(), int(sql.size()), &statement, nullptr));
    return statement;
}

int Sqlite::Changes() const { return sqlite3_changes(_handle.get()); }

// Texts may hold anything, a zero byte too; they are copied, for the caller's may be gone at the first row.
void Sqlite::Bind(sqlite3_stmt* statement, int place, std::string_view text) {
    Check(sqlite3_db_handle(statement),
          sqlite3_bind_text(statement, place, text.data() ? text.data() : "", int(text.size()), SQLITE_TRANSIENT));
}
void Sqlite::Bind(sqlite3_stmt* statement, int place, double number) {
    Check(sqlite3_db_handle(statement), sqlite3_bind_double(statement, place, number));
}
void Sqlite::Bind(sqlite3_stmt* statement, int place, std::int64_t number) {
    Check(sqlite3_db_handle(statement), sqlite3_bind_int64(statement, place, number));
}

Sqlite::Rows::~Rows() {
    if (_statement) sqlite3_reset(_statement);
}
bool Sqlite::Rows::Next() {
    const int code = sqlite3_step(_statement);
    Check(sqlite3_db_handle(_statement), code);
    return code == SQLITE_ROW;
}
std::string Sqlite::Rows::Text(int column) const {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(_statement, column));
    return text ? std::string(text, std::size_t(sqlite3_column_bytes(_statement, column))) : std::string();
}
std::int64_t Sqlite::Rows::Number(int column) const { return sqlite3_column_int64(_statement, column); }
double Sqlite::Rows::Real(int column) const { return sqlite3_column_double(_statement, column); }

Sqlite::Transaction::~Transaction() {
    if (!_database) return;
    try {
        _database->Run("ROLLBACK");
    } catch (const SqliteError&) {  // a full disk has rolled it back already
    }
}
void Sqlite::Transaction::Commit() {
    _database->Run("COMMIT");
    _database = nullptr;
}

Sqlite::Copy::Copy(const Sqlite& database, const std::string& file) {
    sqlite3* handle = nullptr;
    const int code = sqlite3_open(file.c_str(), &handle);
    _file.reset(handle);
    Check(handle, code);
    _backup = sqlite3_backup_init(handle, "main", database._handle.get(), "main");
    if (!_backup) throw SqliteError(sqlite3_errcode(handle), sqlite3_errmsg(handle));
}
Sqlite::Copy::~Copy() { sqlite3_backup_finish(_backup); }
bool Sqlite::Copy::GoOn(int pages) {
    const int code = sqlite3_backup_step(_backup, pages);
    if (code != SQLITE_OK && code != SQLITE_DONE) throw SqliteError(code, sqlite3_errstr(code));
    return code == SQLITE_DONE;
}
