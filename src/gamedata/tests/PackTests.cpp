/*
 * Runs the pack downloader against small local servers and checks what is fetched, what stays on
 * disk and what can be loaded afterwards. Each word becomes an asset in a bundle of its own whose
 * content is the word itself, so the expected download sizes are sums of word lengths. The fixture
 * gives every test a fresh folder, and clears the loaded catalogs and their cache afterwards,
 * because these outlive a single test. Many tests follow one path: ask for the details, perform
 * the download, then load words by key. Others damage files, replies or addresses on the way.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/Log.h"
#include "engine/data/Hash.h"
#include "engine/frame/App.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "engine/tests/PumpUntil.h"
#include "engine/tests/TestServer.h"
#include "gamedata/packs/CacheCatalogAndHash.h"
#include "gamedata/packs/ContentVariables.h"
#include "gamedata/packs/PackDownloader.h"

namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

class Word final : public Asset {
public:
    std::string text;
};
// Initialised when the program starts, so the kind is known before a test loads anything. The name
// must match the kind that FilesOf writes into the catalog.
const bool KnowsWords = Assets::RegisterKind("word", [](const std::string&, std::string text) -> Asset* {
    auto* word = Object::New<Word>();
    word->text = std::move(text);
    return word;
});

// A content server with one bundle for each word.
class PackServer {
public:
    using Files = std::map<std::string, std::string>;
    using Change = std::function<void(const TestServer::Request&, TestServer::Reply&)>;

    explicit PackServer(const std::vector<std::string>& words, Change change = {})
        : PackServer(std::move(change), FilesOf(words)) {}
    // The handler owns the files and the change. With nullptr and no files, every request is
    // answered with 404.
    PackServer(Change change, Files files)
        : _server([files = std::move(files), change = std::move(change)](const TestServer::Request& request) {
              const auto file = files.find(request.path);
              auto reply = file == files.end() ? TestServer::Reply{404, "<html>Not here</html>"}
                                               : TestServer::Reply{200, file->second};
              // Called once the normal reply is ready, also for a 404, so a test only has to alter
              // what it wants to be different. An empty function is skipped.
              if (change) change(request, reply);
              return reply;
          }) {}

    static Files FilesOf(const std::vector<std::string>& words) {
        PackCatalog catalog;
        Files bundles;
        for (const auto& word : words) {
            const auto size = std::int64_t(word.size());
            // The asset refers to its bundle by index, so it must be added while the bundle is not
            // yet in the list: for the first word the size is 0, which is where its bundle then
            // lands.
            catalog.Assets.push_back(
                {"words/" + word, "word", int(catalog.Bundles.size()), 0, size, size, HashOf(word), {}});
            catalog.Bundles.push_back({word + ".bundle", size, HashOf(word)});
            bundles["/pack/" + word + ".bundle"] = word;
        }
        // Comes last, since the catalog's text and hash depend on the complete lists.
        bundles.merge(FilesOf(catalog));
        return bundles;
    }
    // The hash is taken over the exact text that is served, so Write() has to give the same text
    // in both calls.
    static Files FilesOf(const PackCatalog& catalog) {
        return {{"/pack/catalog_root.json", catalog.Write()}, {"/pack/catalog_root.hash", HashOf(catalog.Write())}};
    }
    std::string Url() const { return _server.Url("/pack"); }
    std::vector<std::string> Paths() const { return _server.Paths(); }

private:
    TestServer _server;
};

class PackTests : public testing::Test {
protected:
    PackTests() {
        // The folder carries the process id, so test programs running at the same time do not
        // share files.
        fs::create_directories(Folder());
        Folders::Set(Folder(), Folder(), Folder());
        App::Reset();
        Log::SetConsole(false);
        _sink = Log::AddSink([this](const LogEntry& entry) { lines.emplace_back(entry.message); });
    }
    ~PackTests() override {
        // The locators and the cache are static and would reach into the next test. They are
        // cleared while the folder still exists.
        ContentCatalogs::ClearLocators();
        ContentCatalogs::ClearCache();
        Log::RemoveSink(_sink);
        Log::SetConsole(true);
        fs::remove_all(Folder());
    }
    static fs::path Folder() { return fs::temp_directory_path() / ("packs-" + std::to_string(getpid())); }
    // Pumps frames until the task is done and then takes its result, which throws if the task
    // failed. Tests that expect a failure rely on that.
    template<class T>
    T Wait(const Task<T>& task) {
        PumpUntil([&] { return task.IsDone(); });
        return task.Result();
    }
    static std::string TextOf(const std::string& key) {
        auto& word = Assets::LoadNow<Word>(key);
        // Copied before the release, after which the asset may no longer be there.
        const auto text = word.text;
        Assets::Release(&word);
        return text;
    }
    static std::vector<std::string> FilesIn(const std::string& folder) {
        std::vector<std::string> names;
        for (const auto& entry : fs::directory_iterator(Folder() / folder)) names.push_back(entry.path().filename());
        // A directory is listed in no fixed order, and the tests compare the names in sequence.
        std::ranges::sort(names);
        return names;
    }
    static std::string DeadUrl() {
        // The server is a temporary that ends with this statement, so the address was real but
        // nobody answers there any more.
        return TestServer([](const auto&) { return TestServer::Reply{}; }).Url("/pack");
    }

    std::vector<std::string> lines;

private:
    int _sink;
};

TEST_F(PackTests, DownloadsFromTheServerThatWorks) {
    PackServer server({"crane", "quay"});
    const auto downloader = MakeOwned<PackDownloader>(std::vector{DeadUrl(), server.Url()});
    // Five letters of crane and four of quay. The first address is dead, so the answer comes from
    // the second, which then is the active one.
    EXPECT_EQ(Wait(downloader->GetDownloadDetails({})).DownloadSizeBytes, 9);
    EXPECT_EQ(downloader->ActiveDownloadUri(), server.Url());
    // Asking for the details fetches no bundle, so the word cannot be loaded yet.
    EXPECT_THROW(TextOf("words/quay"), AssetError);

    std::vector<DownloadProgress> reports;
    const auto report = [&](DownloadProgress progress) { reports.push_back(progress); };
    Wait(downloader->PerformDownload(report, {}));
    EXPECT_EQ(reports.front().Percent, Percent::Zero);
    EXPECT_EQ(reports.front().TotalBytes, 9);
    EXPECT_EQ(reports.back().Percent, Percent::OneHundred);
    EXPECT_EQ(TextOf("words/quay"), "quay");

    // Nothing is fetched twice: not the bundles, and not the catalog either.
    const auto paths = server.Paths();
    const auto next = MakeOwned<PackDownloader>(std::vector{server.Url()});
    Wait(next->PerformDownload(report, {}));
    EXPECT_EQ(reports.back().TotalBytes, 0);
    const auto locator = Wait(ContentCatalogs::LoadCatalog(server.Url() + "/catalog_root.json"));
    EXPECT_EQ(locator->Keys().size(), 4u);
    // The whole list of requests is compared, so even a renewed request for the small hash file
    // would show.
    EXPECT_EQ(server.Paths(), paths);

    PackServer newer({"quay", "lamp"});
    const auto update = MakeOwned<PackDownloader>(std::vector{newer.Url()});
    // Quay is on disk already from the other server, so only the four bytes of lamp are missing.
    EXPECT_EQ(Wait(update->GetDownloadDetails({})).DownloadSizeBytes, 4);
    Wait(update->PerformDownload(nullptr, {}));
    Wait(update->PreparePackForUse({}));
    // Crane is named by the older catalog alone. After the update its bundle has left the folder
    // and its key no longer loads.
    EXPECT_THAT(FilesIn("ContentBundles"), ElementsAre("lamp.bundle", "quay.bundle"));
    EXPECT_EQ(TextOf("words/lamp"), "lamp");
    EXPECT_THROW(TextOf("words/crane"), AssetError);
}

TEST_F(PackTests, WhatCameWithTheProgramIsNotDownloaded) {
    const auto files = PackServer::FilesOf({"crane", "quay"});
    const fs::path folder = ContentVariables::BundledPackFilesDirectory();
    fs::create_directories(folder);
    // Only the last part of the path is used: "/pack/crane.bundle" is saved as crane.bundle.
    for (const auto& [path, content] : files) Files::Save(folder / fs::path(path).filename(), content);
    PackServer server({"quay", "lamp"});
    const auto downloader = MakeOwned<PackDownloader>(std::vector{server.Url()});
    EXPECT_EQ(Wait(downloader->GetDownloadDetails({})).DownloadSizeBytes, 4);
    Wait(downloader->PerformDownload(nullptr, {}));
    // Quay is not copied here. It is loaded from the folder that came with the program, next to
    // the downloaded lamp.
    EXPECT_THAT(FilesIn("ContentBundles"), ElementsAre("lamp.bundle"));
    EXPECT_EQ(TextOf("words/quay") + TextOf("words/lamp"), "quaylamp");
    fs::remove_all(folder);
}

// Wherever it lies, and whoever meets it.
TEST_F(PackTests, WhatIsDamagedIsFetchedAgain) {
    const auto files = PackServer::FilesOf({"crane"});
    const fs::path folder = ContentVariables::BundledPackFilesDirectory();
    fs::create_directories(folder);
    for (const auto& [path, content] : files) Files::Save(folder / fs::path(path).filename(), content);
    PackServer server({"crane", "quay"});
    // Reaches the same server by another host name. The last colon stands before the port, so the
    // port and "/pack" are kept. The next test uses the server's own address instead and expects
    // nothing to fetch for a damaged file.
    const auto url = "http://localhost" + server.Url().substr(server.Url().rfind(':'));
    const auto downloader = MakeOwned<PackDownloader>(std::vector{url});
    Wait(downloader->PerformDownload(nullptr, {}));
    // As many characters as the word has, here and in the next line, so the size still fits and
    // only the content gives the damage away.
    Files::Save(folder / "crane.bundle", "?????");
    Files::Save(Folder() / "ContentBundles/quay.bundle", "????");
    EXPECT_THROW(TextOf("words/crane"), DamagedAssetError);
    EXPECT_THROW(TextOf("words/quay"), DamagedAssetError);
    // After the failed loads both bundles count as missing, 5 + 4 bytes, although one of them came
    // with the program.
    EXPECT_EQ(Wait(downloader->GetDownloadDetails({})).DownloadSizeBytes, 9);
    Wait(downloader->PerformDownload(nullptr, {}));
    EXPECT_EQ(TextOf("words/crane") + TextOf("words/quay"), "cranequay");
    fs::remove_all(folder);
}

// A server on this machine has no other one: the game goes on without it.
TEST_F(PackTests, WhatCameDamagedIsDoneWithout) {
    const fs::path folder = ContentVariables::BundledPackFilesDirectory();
    fs::create_directories(folder);
    for (const auto& [path, content] : PackServer::FilesOf({"lamp"}))
        Files::Save(folder / fs::path(path).filename(), content);
    PackServer server({"lamp"});
    const auto downloader = MakeOwned<PackDownloader>(std::vector{server.Url()});
    Wait(downloader->PerformDownload(nullptr, {}));
    Files::Save(folder / "lamp.bundle", "????");
    EXPECT_THROW(TextOf("words/lamp"), PackError);
    // The damaged lamp is not offered for download again, so the details show nothing left to
    // fetch.
    EXPECT_EQ(Wait(downloader->GetDownloadDetails({})).DownloadSizeBytes, 0);
    fs::remove_all(folder);
}

TEST_F(PackTests, GivesUpAfterFourAttempts) {
    const std::vector servers{DeadUrl(), DeadUrl()};
    const auto downloader = MakeOwned<PackDownloader>(servers);
    try {
        Wait(downloader->GetDownloadDetails({}));
        ADD_FAILURE();
    } catch (const PackDownloaderException& error) {
        EXPECT_THAT(error.what(), testing::StartsWith("Failed to perform action: "));
    }
    EXPECT_EQ(downloader->ActiveDownloadUri(), servers[1]);
    // Three retries after the first attempt make four. Taking the two addresses in turn, the
    // fourth attempt falls on the second one, which is why that is the active one above.
    EXPECT_EQ(std::ranges::count_if(lines, [](const auto& line) { return line.starts_with("Retrying action"); }), 3);
}

TEST_F(PackTests, AFullDiskIsNoFaultOfTheServers) {
    // The hook is static, so the earlier one is kept and put back below. The error it throws must
    // come out as it is, neither wrapped in a PackDownloaderException nor retried.
    const auto before = std::exchange(ContentCatalogs::OnWebRequest, [](HttpRequest&) {
        throw std::system_error(std::make_error_code(std::errc::no_space_on_device));
    });
    const auto downloader = MakeOwned<PackDownloader>(std::vector{DeadUrl(), DeadUrl()});
    EXPECT_THROW(Wait(downloader->GetDownloadDetails({})), std::system_error);
    ContentCatalogs::OnWebRequest = before;
    EXPECT_EQ(std::ranges::count_if(lines, [](const auto& line) { return line.starts_with("Retrying action"); }), 0);
}

TEST_F(PackTests, ACancelledDownloadIsNoFailure) {
    PackServer server({"crane"}, [](const auto& request, auto& reply) {
        // Only bundles come slowly, so the catalog is there at once and the cancellation meets a
        // bundle that is still on its way.
        reply.pauseBetween = request.path.ends_with(".bundle") ? 1 : 0;
    });
    const auto downloader = MakeOwned<PackDownloader>(std::vector{server.Url(), DeadUrl()});
    CancelSource source;
    const auto download = downloader->PerformDownload(
        [&](DownloadProgress progress) {
            if (progress.AcquiredBytes > 0) source.request_stop();
        },
        source.get_token());
    PumpUntil([&] { return download.IsDone(); });
    EXPECT_TRUE(download.WasCancelled());
    // The dead second address was not turned to, so stopping does not count as a failure of the
    // server.
    EXPECT_EQ(downloader->ActiveDownloadUri(), server.Url());
    // The unfinished file may vanish some time after the task has ended, so the test waits for
    // that instead of checking once.
    PumpUntil([] { return FilesIn("ContentBundles").empty(); });
}

TEST_F(PackTests, BadAnswersAreNotKept) {
    // Each file comes badly once: as an error page, cut off, or changed on the way.
    std::set<std::string> seen;
    // Requests may be handled at the same time, and the handler changes the shared set.
    std::mutex mutex;
    PackServer server({"crane", "quay"}, [&](const auto& request, auto& reply) {
        const std::scoped_lock lock(mutex);
        // The insertion succeeds only for the first request of a path; from the second on the
        // reply goes out unchanged.
        if (!seen.insert(request.path).second) return;
        if (request.path.ends_with(".hash")) reply = {500, "<html>Sorry</html>"};
        if (request.path.ends_with(".json")) reply.isCutOff = true;
        // As long as the right word, so only the hash can tell the difference.
        if (request.path.ends_with("quay.bundle")) reply.body = "QUAY";
    });
    const auto downloader = MakeOwned<PackDownloader>(std::vector{server.Url()});
    // Three files fail once each, which the three retries of a single call can make up for.
    Wait(downloader->PerformDownload(nullptr, {}));
    EXPECT_EQ(TextOf("words/quay"), "quay");
    EXPECT_THAT(FilesIn("ContentBundles"), ElementsAre("crane.bundle", "quay.bundle"));
    EXPECT_THAT(FilesIn("CacheCatalogAndHash"), SizeIs(2));

    // Going on to a server that fails and back again works, too.
    PackServer other(nullptr, {});
    const auto wandering = MakeOwned<PackDownloader>(std::vector{other.Url(), server.Url()});
    EXPECT_EQ(Wait(wandering->GetDownloadDetails({})).DownloadSizeBytes, 0);
    EXPECT_EQ(TextOf("words/crane"), "crane");
    CacheCatalogAndHash::ClearCache();
    // Clearing again, when the folder is already gone, must do no harm.
    CacheCatalogAndHash::ClearCache();
    EXPECT_FALSE(fs::exists(Folder() / "CacheCatalogAndHash"));
}

TEST_F(PackTests, ACatalogCannotReachOutOfItsFolder) {
    PackCatalog catalog;
    catalog.Bundles.push_back({"../settings", 5, HashOf("crane")});
    // Serves the catalog and its hash but no bundle. The message checked below therefore shows
    // that the name itself was refused, and not that a file was missing.
    PackServer server(nullptr, PackServer::FilesOf(catalog));
    const auto downloader = MakeOwned<PackDownloader>(std::vector{server.Url()});
    try {
        Wait(downloader->PerformDownload(nullptr, {}));
        ADD_FAILURE();
    } catch (const PackDownloaderException& error) {
        EXPECT_THAT(error.what(), HasSubstr("is no name for a bundle"));
    }
}

TEST_F(PackTests, OnlyCatalogsAndHashesAreCached) {
    CacheCatalogAndHash cache;
    HttpRequest catalog{.url = "https://x.example/a/catalog_root.json"};
    cache.ModifyWebRequest(catalog);
    EXPECT_THAT(catalog.toFile, testing::MatchesRegex(".*/CacheCatalogAndHash/[0-9A-F]*\\.\\.json"));
    // Each address misses one condition: another extension, a query after the extension, no web
    // address, and a dot that belongs to a folder and not to the file. All of them must be left
    // untouched.
    for (const char* url :
         {"https://x.example/a.bundle", "https://x.example/a.json?x=1", "/local/a.json", "https://x.example/a.d/b"}) {
        HttpRequest request{.url = url};
        cache.ModifyWebRequest(request);
        EXPECT_EQ(request.toFile, "");
        EXPECT_EQ(request.url, url);
    }
}

}  // namespace
