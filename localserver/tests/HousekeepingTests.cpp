#include "localserver/Housekeeping.h"

#include "localserver/tests/ServerFixture.h"

namespace {

class HousekeepingTests : public ServerFixture {
protected:
    void PassAMinute() {
        for (int tick = 0; tick < 240; ++tick) keeping.Tick();
    }
    Service service{options};
    Housekeeping keeping{service};
};
using Repairs = ServerFixture;

TEST_F(HousekeepingTests, RepairsAreAnnouncedByAFile) {
    const auto file = options.dataFolder + "/maintenance.json";
    const auto announce = [&](const std::string& text) {
        Files::Save(file, text);
        PassAMinute();
        return service.Maintenance();
    };
    const auto begun = ToIso8601(now);
    const auto repairs = announce(R"({ "startDate": ")" + begun + R"(", "message": "New streets" })");
    EXPECT_TRUE(repairs.Allowed);
    EXPECT_EQ(repairs.Message, "New streets");
    EXPECT_EQ(ToIso8601(repairs.StartDate), begun);
    for (const char* unreadable : {"tomorrow", "{}"}) EXPECT_FALSE(announce(unreadable).Allowed);
    std::filesystem::remove(file);
    PassAMinute();
    EXPECT_FALSE(service.Maintenance().Allowed);
}

// Games leave as soon as headers announce repairs, and stay outside as long as the details do.
TEST_F(Repairs, OfTomorrowLetEverybodyPlayToday) {
    using namespace std::chrono_literals;
    std::filesystem::create_directories(options.dataFolder);
    Files::Save(options.dataFolder + "/maintenance.json",
                fmt::format(R"({{ "startDate": "{}", "message": "New streets" }})", ToIso8601(now.load() + 24h)));
    Start();
    auto game = Visit();
    const auto isClosed = [&] {
        const auto details = game.Ask(Operations::GetGameServerDetailsForBuild(SemVer("1.0.0")));
        const bool isLeaving = game.transport->IsMaintenanceScheduled() || game.transport->IsMaintenanceActive();
        EXPECT_EQ(details.MaintenanceState.Allowed, isLeaving);
        return isLeaving;
    };
    EXPECT_FALSE(isClosed());
    Pass(24h - 6min);
    EXPECT_FALSE(isClosed());
    Pass(2min);
    EXPECT_TRUE(isClosed());
    Pass(24h);
    EXPECT_TRUE(isClosed());
}

TEST_F(HousekeepingTests, ThereIsASoundCopyOfEachDay) {
    PassAMinute();
    EXPECT_FALSE(std::filesystem::exists(options.dataFolder + "/copies")) << "before anybody plays";
    const auto account = service.accounts.Create("Mio", Language::English, "").account.Id;
    PassAMinute();
    const auto copies = [this] {
        std::vector<std::filesystem::path> files;
        for (const auto& file : std::filesystem::directory_iterator(options.dataFolder + "/copies"))
            files.push_back(file);
        return files;
    };
    ASSERT_EQ(copies().size(), 1u);
    {
        Sqlite copy(copies()[0].string());
        auto rows = copy.Query("SELECT id FROM accounts");
        ASSERT_TRUE(rows.Next());
        EXPECT_EQ(rows.Text(0), account.Id());
    }
    // The clock was ahead for one evening.
    const auto now = std::filesystem::file_time_type::clock::now;
    std::filesystem::last_write_time(copies()[0], now() + std::chrono::days(60));
    PassAMinute();
    EXPECT_LE(std::filesystem::last_write_time(copies()[0]), now());
    Pass(std::chrono::hours(24));
    PassAMinute();
    EXPECT_EQ(std::ranges::count_if(copies(), [](const auto& file) { return file.extension() == ".sqlite"; }), 2);
}

}  // namespace
