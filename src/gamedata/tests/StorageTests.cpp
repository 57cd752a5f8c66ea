/*
 * Tests LocalJsonStorage against a real directory by saving through handles and then looking at
 * the files themselves. The fixture gives each test a storage on a folder named by process id, and
 * removes the folder afterwards. The checks cover creation, deletion, corrupt files, failed writes
 * and refused paths, so file names and exact bytes are part of what is tested.
 */
#include <gtest/gtest.h>

#include <sys/resource.h>

#include <csignal>
#include <filesystem>

#include "engine/core/Log.h"
#include "engine/services/Files.h"
#include "gamedata/storage/LocalJsonStorage.h"

namespace {

namespace fs = std::filesystem;

struct Settings {
    int Volume = 7;
    std::string Name;
    FIELDS(Settings, Volume, Name)
};

class StorageTests : public testing::Test {
protected:
    StorageTests() { Log::SetConsole(false); }
    ~StorageTests() override {
        Log::SetConsole(true);
        fs::remove_all(folder);
    }
    // Declared before the storage, which is initialised from it.
    fs::path folder = fs::temp_directory_path() / ("storage-" + std::to_string(getpid()));
    LocalJsonStorage storage{folder};
};

TEST_F(StorageTests, KeepsDocuments) {
    const auto server = storage.GetSubStorage("GameServers/main");
    auto handle = server.LoadOrCreate<Settings>("qvr.json", [] { return Settings{3, "made"}; });
    EXPECT_EQ(handle.Data.Name, "made");
    // LoadOrCreate has made the folder but writes no file until Save.
    EXPECT_TRUE(fs::is_empty(folder / "GameServers/main"));
    handle.Data.Volume = 4;
    handle.Save();
    // The extension is appended even to a name that already ends in it.
    const auto file = folder / "GameServers/main/qvr.json.json";
    EXPECT_EQ(Files::Read(file), R"({"volume":4,"name":"made"})");
    handle.Save();
    // A byte order mark is skipped, and the absent volume keeps its default of 7.
    Files::Save(file, "\xEF\xBB\xBF{\"name\":\"other\"}");
    EXPECT_EQ(server.LoadOrCreate<Settings>("qvr.json").Data.Volume, 7);
    EXPECT_EQ(server.LoadOrCreate<Settings>("qvr.json").Data.Name, "other");
    server.Delete("qvr.json");
    // Deleting a document that is already gone is no error.
    server.Delete("qvr.json");
    handle.Save();
    storage.DeleteAll();
    EXPECT_TRUE(fs::is_empty(folder));
    EXPECT_THROW(handle.Save(), std::system_error);  // its folder is gone
}

TEST_F(StorageTests, SetsCorruptDocumentsAsideAndKeepsOldOnesWhenSavingFails) {
    fs::create_directories(folder);
    for (const char* text : {"", "{\"volume\":", "[]", "{\"volume\":\"loud\"}"}) {
        Files::Save(folder / "a.json", text);
        EXPECT_EQ(storage.LoadOrCreate<Settings>("a").Data.Volume, 7);
        EXPECT_FALSE(fs::exists(folder / "a.json"));
        EXPECT_EQ(Files::Read(folder / "a.json.corrupt"), text);
    }
    storage.Save(Settings{1, "old"}, "b");
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit tiny{8, before.rlim_max};  // a disk with room for 8 bytes
    // By default this signal ends the process; ignored, it lets the write fail with an error.
    std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &tiny);
    EXPECT_THROW(storage.Save(Settings{2, "new"}, "b"), std::system_error);
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_EQ(storage.LoadOrCreate<Settings>("b").Data.Name, "old");
    // Just a.json.corrupt and b.json: a leftover temporary file would make three.
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 2);
}

TEST_F(StorageTests, PathsStayInTheStorage) {
    for (const char* path : {"../x", "a/../../x", "/etc/x", "a\\b", ""})
        EXPECT_THROW(storage.GetFullFilePath(path), std::invalid_argument) << path;
    for (const char* name : {"a/b", "..", ".", "/"})
        EXPECT_THROW(LocalJsonStorage::CheckedName(name), std::invalid_argument) << name;
    EXPECT_EQ(LocalJsonStorage::CheckedName("eu-west.1"), "eu-west.1");
}

}  // namespace
