#include <gtest/gtest.h>

#include "cars/CarTrackablesTicker.h"
#include "cars/tests/TestDrive.h"
#include "engine/assets/FolderSource.h"
#include "engine/frame/App.h"
#include "gamedata/authoring/GameDatabaseReader.h"

namespace {

class Server final : public ITrackablesServer {
public:
    ::GameData& GameData() override { return *game; }
    Task<> ReportTrackablesProgress(std::vector<TrackableProgress> progress, CancelToken) override {
        for (const auto& entry : progress) reports.emplace_back(entry.TrackableDefinition->GetId(), entry.Progress);
        return answer.Get();
    }
    Owned<::GameData> game = MakeOwned<::GameData>();
    std::vector<std::pair<std::string, int>> reports;
    Completion<> answer;
};

class Provider final : public ICarProvider {
public:
    bool HasActiveCar() const override { return car; }
    CarManager& ActiveCar() const override { return *car; }
    CarManager* car = nullptr;
};

// The whole content, as missions and tricks must fit each other.
class Trackables : public testing::Test {
protected:
    Trackables() {
        Assets::AddSource(_source);
        _database.reset(GameDatabaseReader::ReadFolder("content/definitions"));
        GameDatabase::SetCurrent(_database.get());
    }
    ~Trackables() override {
        _database.reset();
        Assets::RemoveSource(_source.get());
    }
    std::shared_ptr<AssetSource> _source = MakeFolderSource("content");
    Owned<GameDatabase> _database;
};

TEST_F(Trackables, JumpsAreReportedWhenTheyCompleteAMission) {
    TestDrive drive;
    Server server;
    GameDataDto dto;
    dto.DailyMissions.Missions.push_back({GameDatabase::Lookup<MissionDefinition>("mis_jump"), 3, 5});
    server.game->SetData(dto);
    Provider provider;
    Event<> worldMapOpened;
    auto ticker = std::make_unique<CarTrackablesTicker>(server, provider, worldMapOpened, CancelToken{});
    const auto jump = [&] {
        provider.car->ResetToLocation({0, 6, 0}, NoRotation);
        TestDrive::Drive(3);
    };
    using Reports = std::vector<std::pair<std::string, int>>;
    provider.car = &drive.Spawn("nibbet", 150);
    worldMapOpened();
    EXPECT_EQ(server.reports, Reports{});

    jump();
    EXPECT_EQ(server.reports, Reports{});  // the fourth of five
    jump();
    EXPECT_EQ(server.reports, (Reports{{"trk_jump_performed", 2}}));
    // What comes while a report is under way is kept, and so is what a failed one carried.
    jump();
    drive.ExpectsErrors = true;
    std::exchange(server.answer, {}).TryFail(std::make_exception_ptr(std::runtime_error("offline")));
    worldMapOpened();
    EXPECT_EQ(server.reports, (Reports{{"trk_jump_performed", 2}, {"trk_jump_performed", 3}}));
    std::exchange(server.answer, {}).TrySet();

    jump();
    ticker.reset();  // reports the rest
    EXPECT_EQ(server.reports.back(), (std::pair<std::string, int>{"trk_jump_performed", 1}));
    EXPECT_EQ(server.reports.size(), 3u);
}

}  // namespace
