// A database file. Statements are prepared once and bind their values, so that no text from outside becomes SQL.
//
//   database.Run("UPDATE accounts SET username = ? WHERE id = ?", name, id);
//   for (auto rows = database.Query("SELECT id FROM accounts"); rows.Next();) Use(rows.Text(0));
#pragma once
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>

struct sqlite3;
struct sqlite3_backup;
struct sqlite3_stmt;

struct SqliteError : std::runtime_error {
    SqliteError(int code, const std::string& message) : std::runtime_error(message), code(code) {}
    bool IsStorageFull() const;
    bool IsForbidden() const;  // to write where the file lies
    bool IsDamaged() const;    // the file, for good
    bool IsInUse() const;      // by another program
    int code;
};
bool IsForWantOfRoom(const std::exception& failure);  // in the database, or in a file beside it

class Sqlite {
    struct Close {
        void operator()(sqlite3* handle) const;
    };

public:
    // Makes the file where there is none, and keeps everybody else out of it: who uses it may remember what it holds.
    // Nothing that was committed is lost when the process is killed.
    explicit Sqlite(const std::string& file);
    ~Sqlite();

    // The rows of an answer, one at a time. Ready for the next use when it goes.
    class Rows {
    public:
        explicit Rows(sqlite3_stmt* statement) : _statement(statement) {}
        Rows(Rows&& other) noexcept : _statement(std::exchange(other._statement, nullptr)) {}
        ~Rows();
        bool Next();
        std::string Text(int column) const;
        std::int64_t Number(int column) const;
        double Real(int column) const;

    private:
        sqlite3_stmt* _statement;
    };

    template<class... Values>
    Rows Query(std::string_view sql, const Values&... values) {
        auto* statement = Prepare(sql);
        int place = 0;
        (Bind(statement, ++place, values), ...);
        return Rows(statement);
    }
    // How many rows it has changed.
    template<class... Values>
    int Run(std::string_view sql, const Values&... values) {
        Query(sql, values...).Next();
        return Changes();
    }
    void RunScript(const std::string& sql);

    // All or nothing: what was not committed when it goes never was.
    class Transaction {
    public:
        explicit Transaction(Sqlite& database) : _database(&database) { _database->Run("BEGIN IMMEDIATE"); }
        Transaction(const Transaction&) = delete;
        ~Transaction();
        void Commit();

    private:
        Sqlite* _database;
    };

    // Of all that it holds, in another file: made bit by bit, while everything goes on. A sound database once it is
    // whole.
    class Copy {
    public:
        Copy(const Sqlite& database, const std::string& file);
        Copy(const Copy&) = delete;
        ~Copy();
        bool GoOn(int pages);  // whether it is whole

    private:
        std::unique_ptr<sqlite3, Close> _file;
        sqlite3_backup* _backup;
    };

private:
    sqlite3_stmt* Prepare(std::string_view sql);
    int Changes() const;
    static void Bind(sqlite3_stmt* statement, int place, std::string_view text);
    static void Bind(sqlite3_stmt* statement, int place, double number);
    static void Bind(sqlite3_stmt* statement, int place, std::int64_t number);
    static void Bind(sqlite3_stmt* statement, int place, std::integral auto number) {
        Bind(statement, place, std::int64_t(number));
    }
    static void Bind(sqlite3_stmt* statement, int place, const char* text) {
        Bind(statement, place, std::string_view(text));
    }

    std::unique_ptr<sqlite3, Close> _handle;
    std::unordered_map<std::string, sqlite3_stmt*> _statements;
};
