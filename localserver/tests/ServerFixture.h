// A real server over a real connection, with the authored content and a clock that tests turn; games ask it as the game
// does.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/assets/Pack.h"
#include "engine/data/Hash.h"
#include "engine/services/Files.h"
#include "gamedata/tests/ContentDatabase.h"
#include "localserver/LocalServer.h"
#include "localserver/tests/ServerGame.h"

// Runs a LocalServer in the test's own process, on folders named after that process. The content
// and its pack are made once per suite, while the data folder, clock and collected messages belong
// to one test. Start must come before Visit or Register, and a changed option counts from the next
// Start. The server calls back from its own threads, hence the atomic clock and the mutex around
// lines and codes.
class ServerFixture : public testing::Test {
protected:
    static void SetUpTestSuite() {
        content = std::make_unique<ContentDatabase>();
        WritePack(Folder() + "/pack");
    }
    // The authored definitions, and what else a test wants in it.
    static void WritePack(
        const std::string& folder, std::map<std::string, std::string> assets = {},
        const std::vector<DefinitionDocument>& definitions = GameDatabaseReader::DocumentsIn("content/definitions")) {
        // Replaces whatever a test passed under this key.
        assets[GameDatabase::ContentKey] = GameDatabaseReader::Pack(definitions);
        PackCatalog catalog;
        std::string bundle;
        for (const auto& [key, bytes] : assets) {
            // Size, offset and hash describe the stored bytes, and the offset is the bundle's
            // length before they are appended. Assets stored in 100 and 40 bytes get offsets 0 and
            // 100, and the bundle ends at 140.
            const auto stored = StoredBytes::Pack(bytes);
            catalog.Assets.push_back({key,
                                      "definitions",
                                      0,
                                      std::int64_t(bundle.size()),
                                      std::int64_t(stored.bytes.size()),
                                      stored.size,
                                      HashOf(stored.bytes),
                                      {}});
            bundle += stored.bytes;
        }
        // Only now is the bundle complete, so its size and hash can't be taken earlier.
        catalog.Bundles.push_back({"definitions.bundle", std::int64_t(bundle.size()), HashOf(bundle)});
        std::filesystem::create_directories(folder);
        Files::Save(folder + "/definitions.bundle", bundle);
        Files::Save(folder + "/catalog_root.json", catalog.Write());
        Files::Save(folder + "/catalog_root.hash", HashOf(catalog.Write()));
    }
    static void TearDownTestSuite() {
        content.reset();
        std::filesystem::remove_all(Folder());
    }

    ServerFixture() {
        App::Reset();
        options.dataFolder = Folder() + "/data";
        options.packFolder = Folder() + "/pack";
        options.clock = [this] { return now.load(); };
        options.say = [this](const std::string& line) {
            const std::scoped_lock lock(_mutex);
            _lines.push_back(line);
        };
        options.mailCode = [this](const std::string& email, const std::string& code, const std::string&) {
            const std::scoped_lock lock(_mutex);
            _codes[email] = code;
        };
    }
    ~ServerFixture() override {
        // The server goes first, as its callbacks use members declared after it, which would
        // otherwise be destroyed before it. It also has to let go of the data folder before that
        // is deleted.
        server.reset();
        App::Reset();
        std::filesystem::remove_all(options.dataFolder);
    }

    void Start() {
        // The old server ends before the new one opens the same data folder. The folder stays, so
        // a second Start is a restart with the accounts kept.
        server.reset();
        server = std::make_unique<LocalServer>(options);
    }

    using Game = ServerGame;
    Game Visit() { return Game(server->Uri()); }
    Game Register(const std::string& name) {
        auto game = Visit();
        game.transport->SetPlayerAuthorization(game.Ask(Operations::RegisterAsGuest({name, Language::English})).Token);
        return game;
    }

    template<class T>
    static Ref<T> Find(const std::string& id) {
        auto* found = GameDatabase::Lookup<T>(id);
        if (!found) throw std::runtime_error("The content has no " + id);
        return found;
    }
    // Loading and storing are two steps, so only one thread may turn the clock.
    void Pass(TimeSpan time) { now = now.load() + time; }
    std::vector<std::string> Lines() {
        const std::scoped_lock lock(_mutex);
        return _lines;
    }
    std::string CodeFor(const std::string& email) {
        const std::scoped_lock lock(_mutex);
        // An address that got no mail yields an empty code.
        return _codes[email];
    }

    static std::string Folder() {
        return (std::filesystem::temp_directory_path() / ("server-" + std::to_string(getpid()))).string();
    }
    static inline std::unique_ptr<ContentDatabase> content;

    LocalServer::Options options;
    std::atomic<DateTime> now = DeviceUtcNow();
    std::unique_ptr<LocalServer> server;

private:
    std::mutex _mutex;
    std::vector<std::string> _lines;
    std::map<std::string, std::string> _codes;
};
