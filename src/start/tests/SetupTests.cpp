// What the details service may answer before the sign-in, and what becomes of the content.
#include "engine/scene/Scenes.h"
#include "start/setup/UnalteredEnvironmentSetupProcess.h"
#include "start/tests/GameFixture.h"
#include "ui/DownloadScreen.h"

namespace {

// The real service, but for what a test makes of its answers.
class Retold final : public GameServerDetailsTransport {
public:
    struct Changes {
        std::function<void(GameServerDetailsForBuildResponse&)> details = [](auto&) {};
        std::function<void(ValidateResponse&)> build = [](auto&) {};
    };
    Retold(std::shared_ptr<GameServerDetailsTransport> service, const Changes& changes)
        : _service(std::move(service)), _changes(changes) {}
    void SetPreferredEnvironment(EnvironmentType) override {}
    Task<GameServerDetailsForBuildResponse> GetGameServerDetailsForBuild(SemVer build, CancelToken ct) override {
        auto answer = co_await _service->GetGameServerDetailsForBuild(build, ct);
        _changes.details(answer);
        co_return answer;
    }
    Task<ValidateResponse> ValidateBuildVersion(SemVer build, CancelToken ct) override {
        auto answer = co_await _service->ValidateBuildVersion(build, ct);
        _changes.build(answer);
        co_return answer;
    }
    Task<ValidateResponse> ValidatePackVersion(SemVer build, SemVer pack, CancelToken ct) override {
        return _service->ValidatePackVersion(build, pack, ct);
    }
    Task<FirebaseConfigResponse> GetFirebaseConfig(SemVer build, CancelToken ct) override {
        return _service->GetFirebaseConfig(build, ct);
    }
    Task<GetServerUtcNowResponse> GetServerUtcNow(CancelToken ct) override { return _service->GetServerUtcNow(ct); }

private:
    std::shared_ptr<GameServerDetailsTransport> _service;
    const Changes& _changes;
};

class SetUps : public GameFixture {
protected:
    std::shared_ptr<GameServerDetailsTransport> DetailsTransport(
        std::shared_ptr<GameServerDetailsTransport> service) override {
        return MakeOwned<Retold>(std::move(service), changes);
    }
    // One more bundle, so that so much is to be downloaded.
    void MakePackOf(std::int64_t bytes) {
        const auto folder = files + "/pack";
        std::filesystem::create_directories(folder);
        std::filesystem::copy(options.packFolder, folder);
        auto catalog = Pack::Open(folder)->Catalog();
        const std::string filler(std::size_t(bytes - catalog.Bundles.front().Size), '.');
        Files::Save(folder + "/filler.bundle", filler);
        catalog.Bundles.push_back({"filler.bundle", std::int64_t(filler.size()), HashOf(filler)});
        Files::Save(folder + "/catalog_root.json", catalog.Write());
        Files::Save(folder + "/catalog_root.hash", HashOf(catalog.Write()));
        options.packFolder = folder;
        Start();
    }
    bool HasLogged(std::string_view line) const { return std::ranges::count(log.lines, line) > 0; }
    Retold::Changes changes;
};

TEST_F(SetUps, MaintenanceHoldsThePlayerAtTheDoor) {
    int visits = 0;
    changes.details = [&](auto& answer) { answer.MaintenanceState = {.Allowed = ++visits < 4, .Message = "new quay"}; };
    Play();
    for (int i = 0; i < 3; ++i) {
        player.Read("We are repairing things: new quay");
        EXPECT_FALSE(IsOnStreet());
        player.Tap("Try again");
        player.WaitFor("answer", [&] { return visits > i + 1; });
    }
    player.Read("PLAY AS GUEST");
    EXPECT_EQ(visits, 5);  // the whole connection is made anew
    EXPECT_EQ(std::ranges::count(log.lines, "Connecting to game server"), 2);
}

TEST_F(SetUps, OldBuildsAreToldOrLockedOut) {
    using enum VersionFreshness;
    auto freshness = OutdatedPatch;
    changes.build = [&](auto& answer) {
        answer.Freshness = freshness;
        answer.Compatibility =
            freshness == OutdatedMajor ? VersionCompatibility::Incompatible : VersionCompatibility::Compatible;
        answer.LatestVersion = SemVer("9.8.7");
    };
    PlayToStreet();
    freshness = OutdatedMinor;
    StayAwayForLong();
    player.Read("Version 9.8.7 is waiting for you. This one still runs.");
    player.Tap("OK");
    GoToStreet();
    freshness = OutdatedMajor;
    StayAwayForLong();
    player.Read(
        "The harbour has moved on to version 9.8.7. With this one you cannot get in any more. "
        "You get the new one where you got this game.");
    EXPECT_FALSE(player.Find("Update")) << "no page has it";
    player.Tap("Quit");
    player.WaitFor("end", &App::IsQuitting);
}

TEST_F(SetUps, OlderServersHaveToBeUpdated) {
    const auto older = fmt::format("{}.4.2", SemVer(Build::Version()).Major - 1);
    changes.build = [&](auto& answer) { answer.LatestVersion = SemVer(older); };
    Play();
    player.Read(
        fmt::format("Your game is version {}, this server still runs {}. Whoever runs it has to update it. "
                    "Start the game without its address to play at home meanwhile.",
                    Build::Version(), older));
    player.Tap("Quit");
    player.WaitFor("end", &App::IsQuitting);
    EXPECT_FALSE(GameDatabase::IsDatabaseLoadedFromContentPacks()) << "its content may lack what the game needs";
}

TEST_F(SetUps, SmallDownloadsAreSilent) {
    MakePackOf(5 << 20);
    PlayToStreet();
    EXPECT_TRUE(HasLogged("Download less than 5 MB, downloading without informing users."));
}

TEST_F(SetUps, LargeDownloadsAreShown) {
    MakePackOf((5 << 20) + 1);
    Play();
    player.WaitFor("download", [&] {
        if (player.Find("Download")) player.Tap("Download");  // where the device has no network, it asks first
        return Scenes::FindFirst<DownloadScreen>() != nullptr;
    });
    player.Read("PLAY AS GUEST");
    EXPECT_EQ(Scenes::FindFirst<DownloadScreen>(), nullptr);
}

TEST_F(SetUps, DamagedContentIsFetchedAgain) {
    PlayToStreet();
    const auto bundle = files + "/cache/ContentBundles/definitions.bundle";
    Files::Save(bundle, std::string(std::filesystem::file_size(bundle), '?'));
    Start();  // at another address, so that the pack is opened anew
    StayAwayForLong();
    player.Read("Some of the city arrived damaged. It is being fetched again.");
    player.Tap("OK");
    GoToStreet();
}

TEST_F(SetUps, TheShippedContentWillDo) {
    const auto shipped = Pack::Open(options.packFolder);
    Assets::AddSource(shipped);
    factory = std::make_shared<UnalteredEnvironmentSetupProcessFactory>();
    PlayToStreet();
    StayAwayForLong();
    GoToStreet();
    EXPECT_TRUE(std::filesystem::exists(files + "/data/Unaltered/GameplaySettings.json"));
    EXPECT_EQ(std::ranges::count(log.lines, "Game Database was loaded"), 1);
    Assets::RemoveSource(shipped.get());
}

TEST_F(SetUps, FilesThatCannotBeReadBeginAnew) {
    PlayToStreet();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(files + "/data"))
        if (entry.path().extension() == ".json") Files::Save(entry.path(), "{ half a docu");
    StayAwayForLong();
    GoToStreet();
}

}  // namespace
