/*
 * Tests what the game does at its start when the progress kept at home, or the login beside it, is
 * damaged. The first fixture writes SQLite files into a temporary folder, spoils them and turns
 * the outcome of HomeProgress::Check into words. The second builds on it with real accounts and
 * turns HomeLogin::Check into the names it reports. Most checks are made twice: the first must
 * report and repair, and the second must find nothing left to tell.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "backend/LoginToken.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/storage/Schema.h"
#include "localserver/storage/Settings.h"
#include "start/HomeLogin.h"
#include "start/HomeProgress.h"

namespace fs = std::filesystem;

namespace {

class HomeProgresses : public testing::Test {
protected:
    HomeProgresses() { Folders::Set(_root, _root, _root), fs::create_directories(folder + "/copies"); }
    ~HomeProgresses() override { fs::remove_all(_root); }

    // Long enough for damage in its middle.
    void Write(const std::string& file, const std::string& day, int daysAgo) {
        Sqlite database(folder + file);
        database.RunScript("CREATE TABLE accounts (id TEXT); CREATE TABLE days (day TEXT)");
        // One transaction for all 5000 rows; otherwise SQLite would commit each of them by itself,
        // which is far slower.
        Sqlite::Transaction transaction(database);
        for (int i = 0; i < 5000; ++i) database.Run("INSERT INTO days VALUES (?)", day);
        transaction.Commit();
        _written.emplace_back(folder + file, daysAgo);
    }
    // Comes after the last write to the files, since writing renews their time. A negative number
    // of days lies ahead: -60 gives a time 60 days from now.
    void Age() {
        for (const auto& [file, days] : _written)
            fs::last_write_time(file, fs::file_time_type::clock::now() - std::chrono::days(days));
    }
    void Damage(const std::string& file) {
        auto content = Files::Read(folder + file);
        // Spoils 8192 bytes from the middle on and leaves the beginning whole, so the file still
        // looks like a database. It must have at least 16384 bytes, or the filling would run past
        // its end.
        std::fill_n(content.begin() + std::ptrdiff_t(content.size() / 2), 8192, 'x');
        Files::Save(folder + file, content);
    }
    // What the player hears, if anything.
    static std::string Check() {
        try {
            HomeProgress::Check();
            return "";
        } catch (const DamagedProgressError& error) {
            return error.hasCopy ? "goes on with a copy" : "begins anew";
        }
    }
    static LocalJsonStorage Storage(const std::string& server) {
        return LocalJsonStorage::GetRootStorage().GetSubStorage(server);
    }
    // All rows of a file hold the same day, so the first one tells which copy is in place.
    std::string Day() {
        Sqlite database(folder + "/server.sqlite");
        auto rows = database.Query("SELECT day FROM days");
        return rows.Next() ? rows.Text(0) : "";
    }

private:
    // The process number keeps runs at the same time apart. It must be declared before the folder,
    // which is built from it.
    const std::string _root = testing::TempDir() + "home" + std::to_string(getpid());
    std::vector<std::pair<std::string, int>> _written;

protected:
    const std::string folder = _root + "/HomeServer";
};

TEST_F(HomeProgresses, DamagedOnesGoOnWithTheNewestSoundCopy) {
    Write("/server.sqlite", "today", 0);
    Write("/copies/monday.sqlite", "monday", 3);
    Write("/copies/tuesday.sqlite", "tuesday", 2);
    Write("/copies/wednesday.sqlite", "wednesday", 1);
    // A copy dated in the future must not pass for the newest, so sunday is expected last, after
    // the older monday.
    constexpr int whileTheClockWasAhead = -60;
    Write("/copies/sunday.sqlite", "sunday", whileTheClockWasAhead);
    Files::Save(folder + "/login", "mio");
    EXPECT_EQ(Check(), "");

    // Wednesday would be the newest, but it is damaged and has to be passed over. Damage saves the
    // files anew, so their ages are set after it.
    Damage("/server.sqlite"), Damage("/copies/wednesday.sqlite"), Age();
    // The book is damaged again at the end of each round, and the next copy must take its place. A
    // copy that has served is not offered twice.
    for (const char* day : {"tuesday", "monday", "sunday"}) {
        EXPECT_EQ(Check(), "goes on with a copy");
        EXPECT_EQ(Day(), day);
        EXPECT_EQ(Check(), "");
        EXPECT_EQ(Files::Read(folder + "/login"), "mio");
        Damage("/server.sqlite");
    }
    // All three sound copies are used up by now.
    EXPECT_EQ(Check(), "begins anew");
    EXPECT_FALSE(fs::exists(folder)) << "all begins anew";
    // Damage was found four times, three times with a copy and once without, and each find set
    // something aside under the next number. The first holds the first damaged book; the login
    // went with the fourth, when everything was given up.
    EXPECT_TRUE(fs::exists(folder + ".damaged-1/server.sqlite"));
    EXPECT_TRUE(fs::exists(folder + ".damaged-4/login"));
}

TEST_F(HomeProgresses, EmptyOnesAreDamagedWhereSomebodyHasPlayed) {
    const auto book = folder + "/server.sqlite";
    const std::pair<const char*, std::function<void()>> losses[] = {
        {"missing", [&] { fs::remove(book); }},
        {"no length", [&] { Files::Save(book, ""); }},
        {"no tables", [&] { fs::remove(book), Sqlite(book).RunScript("PRAGMA user_version = 0"); }},
        {"only what was written last", [&] { fs::remove(book), Files::Save(book + "-wal", "the last minutes"); }}};
    // Each loss is tried in four states: with no login saved yet, where it passes for a first
    // start; with a copy at hand, which proves that somebody played; with a saved login but the
    // copy used up; and with a login that cannot be read.
    for (const auto& [loss, lose] : losses) {
        SCOPED_TRACE(loss);
        LoginToken::BeginBeside(folder);
        lose();
        EXPECT_EQ(Check(), "") << "a newcomer, whose first start was cut short";
        Write("/copies/monday.sqlite", "monday", 0);
        EXPECT_EQ(Check(), "goes on with a copy");
        EXPECT_EQ(Day(), "monday");
        LoginToken(Storage("quay"), folder).Save("mio");
        lose();
        EXPECT_EQ(Check(), "begins anew");
        LoginToken::BeginBeside(folder);
        // A login that cannot be read does not show a newcomer, so the loss must still be
        // reported.
        Files::Save(folder + "/login", "\xff noise");
        lose();
        EXPECT_EQ(Check(), "begins anew");
        // Beginning anew has taken the whole folder away, and the next loss writes its copy here.
        fs::create_directories(folder + "/copies");
    }
}

// Its Check hides the one of the base and asks about the login instead of the progress.
class HomeLogins : public HomeProgresses {
protected:
    std::string Register(const std::string& name) {
        // Closed again on return, so that the check afterwards opens the database by itself.
        ServerDatabase database(folder);
        // The same name as that of the storage in which the tests keep their login token.
        Settings(database).Set("server_name", "quay");
        Accounts accounts(database);
        return accounts.IssueToken(accounts.Create(name, Language::English, ""));
    }
    void LogOut(const std::string& name) {
        ServerDatabase database(folder);
        Accounts accounts(database);
        for (const auto& record : accounts.SignedIn())
            if (record.account.Username == name) accounts.ExpireTokens(record.account.Id);
    }
    // Whom the game names, and whom it plays as then.
    std::vector<std::string> Check() {
        std::vector<std::string> names;
        try {
            HomeLogin::Check(&Storage);
        } catch (const LostLoginError& error) {
            // The ids are kept by name, so that a test can choose a player as the game's dialog
            // would.
            for (const auto& player : error.players) names.push_back(player.name), _ids[player.name] = player.id;
        }
        return names;
    }
    // Follows the saved token back to its account, and gives nothing if no account has it.
    std::string Player() {
        ServerDatabase database(folder);
        const auto record = Accounts(database).FindByToken(LoginToken(Storage("quay"), folder).Token());
        return record ? record->account.Username : "";
    }
    std::map<std::string, std::string> _ids;
};

TEST_F(HomeLogins, DamagedOnesAreRenewed) {
    using Names = std::vector<std::string>;
    EXPECT_EQ(Check(), Names());
    LoginToken::BeginBeside(folder);
    const auto token = Register("Mio");
    EXPECT_EQ(Check(), Names()) << "a newcomer";
    EXPECT_EQ(fs::status(folder).permissions(), fs::perms::owner_all) << "older games let others read it";
    LoginToken(Storage("quay"), folder).Save(token);
    EXPECT_EQ(Check(), Names());
    const auto file = folder + "/login";
    // An empty file, noise, no file, no key, and a token that no account knows. The accounts are
    // whole in all five cases, so the one player who is signed in can be given a new login.
    const std::function<void()> damages[] = {[&] { Files::Save(file, ""); }, [&] { Files::Save(file, "\xff noise"); },
                                             [&] { fs::remove(file); }, [&] { fs::remove(file + ".key"); },
                                             [&] { LoginToken(Storage("quay"), folder).Save("of other data"); }};
    for (const auto& damage : damages) {
        damage();
        EXPECT_EQ(Check(), Names{"Mio"});
        EXPECT_EQ(Player(), "Mio");
        EXPECT_EQ(Check(), Names()) << "it is told once";
    }

    // Saffi has no valid token left and is not offered. Two players remain, and the game cannot
    // tell which of them it was.
    Register("Teska"), Register("Saffi"), LogOut("Saffi");
    damages[0]();
    EXPECT_EQ(Check(), (Names{"Mio", "Teska"}));
    EXPECT_EQ(Check(), (Names{"Mio", "Teska"})) << "nobody has said who plays";
    // The choice goes in by id. The next check must take it without a report and renew the login
    // for that player.
    HomeLogin::Chosen = _ids["Teska"];
    EXPECT_EQ(Check(), Names());
    EXPECT_EQ(Player(), "Teska");

    // An empty token saved in the proper way is a choice, unlike the empty file of the first
    // damage.
    LoginToken(Storage("quay"), folder).Save("");
    EXPECT_EQ(Check(), Names()) << "whoever has logged out wants no login";
    // With nobody signed in there is no one to offer, so even a login of noise is passed over
    // without a report.
    LogOut("Mio"), LogOut("Teska");
    damages[1]();
    EXPECT_EQ(Check(), Names());
}

}  // namespace
