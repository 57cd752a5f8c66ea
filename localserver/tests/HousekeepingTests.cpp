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

TEST_F(HousekeepingTests, RepairsAreAnnouncedByAFile) {
    const auto file = options.dataFolder + "/maintenance.json";
    const auto announce = [&](const char* text) {
        Files::Save(file, text);
        PassAMinute();
        return service.maintenance;
    };
    const auto repairs = announce(R"({ "startDate": "2026-12-24T20:00:00Z", "message": "New streets" })");
    EXPECT_TRUE(repairs.Allowed);
    EXPECT_EQ(repairs.Message, "New streets");
    EXPECT_EQ(ToIso8601(repairs.StartDate), "2026-12-24T20:00:00Z");
    for (const char* unreadable : {"tomorrow", "{}"}) EXPECT_FALSE(announce(unreadable).Allowed);
    std::filesystem::remove(file);
    PassAMinute();
    EXPECT_FALSE(service.maintenance.Allowed);
}

TEST_F(HousekeepingTests, ThereIsASoundCopyOfEachDay) {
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
    Pass(std::chrono::hours(24));
    PassAMinute();
    EXPECT_EQ(std::ranges::count_if(copies(), [](const auto& file) { return file.extension() == ".sqlite"; }), 2);
}

}  // namespace
