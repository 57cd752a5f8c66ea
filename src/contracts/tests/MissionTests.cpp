// Missions and milestones: what is ready is collected once.
#include "contracts/DailyMissionProgressList.h"
#include "contracts/MilestoneAndMissionsButton.h"
#include "contracts/MissionsAndMilestonesScreen.h"
#include "contracts/tests/ContractsFixture.h"

namespace {

// Two contracts are signed, driven and collected before each test, which completes the mission but
// leaves its reward to be collected. The tests then differ in how the player goes about that.
class Missions : public ContractsFixture {
protected:
    // Two contracts: the mission that every day has.
    void SetUp() override {
        ContractsFixture::SetUp();
        for (const char* part : {"nibbet_hood_vent", "nibbet_front_lip"}) {
            const auto contract = Sign(part);
            Drive(contract);
            Wait(client->CollectAndClearSafe(contract));
        }
        // Fetched once the contracts are collected. The tests watch this same object for the
        // moment at which it counts as collected.
        mission = client->GameData().DailyMissions().GetMission(Get<MissionDefinition>("mis_contracts"));
    }
    int Cash() { return client->GameData().Wallet().CurrencyBundle().AmountOf(Get<CurrencyDefinition>("cur_cash")); }
    Ref<Mission> mission;
};

TEST_F(Missions, TwoPressesCollectOnce) {
    ASSERT_TRUE(mission->Completed());
    auto& button = MilestoneAndMissionsButton::Instantiate(client->GameData());
    auto* alert = button.Owner().FindChild("Count");
    EXPECT_TRUE(alert->ActiveSelf());
    // Read before the screen opens, as the contracts in SetUp may have paid out cash too.
    const int before = Cash();
    const auto screen = MissionsAndMilestonesScreen::Show(client);
    Save("missions");
    Until([] { return FindText("COLLECT") != nullptr; });
    App::Pump(40);
    const auto collect = MiddleOf(FindText("COLLECT")->Owner());
    // Both taps go to the place where the button was, whatever the first has done to it.
    Tap(collect), Tap(collect);
    Choose("Tap to continue");
    // Waiting for the requests as well gives a second one, had it been sent, the time to pay out
    // or to fail.
    Until([&] { return mission->Collected() && !client->AnyRequestsInFlight(); });
    // Collected twice, it would be 4000 more.
    EXPECT_EQ(Cash(), before + 2000);
    EXPECT_EQ(FindText("OK"), nullptr);
    GoBack();
    Wait(screen);
    button.OnDestroyHeaderBarDynamicContent();
}

TEST_F(Missions, AFinishedMilestoneCountsNothingMore) {
    auto& milestone = *client->GameData().Milestones().front();
    // Levels count from zero, so their number is one past the last: with three levels this is 3,
    // and no level is left to take a target from.
    milestone.SetData({milestone.MilestoneDefinition, int(milestone.MilestoneDefinition->Levels.size()), 6});
    const auto screen = MissionsAndMilestonesScreen::Show(client);
    App::Pump(60);
    Save("milestones");
    // A counter with no target would read "/0" here.
    EXPECT_THAT(Texts(), testing::Not(testing::HasSubstr("|/0|")));
    GoBack();
    Wait(screen);
}

TEST_F(Missions, WhoLeavesWhileItPaysOutReadsNothing) {
    CancelSource leaving;
    const auto screen = MissionsAndMilestonesScreen::Show(client, leaving.get_token());
    Choose("COLLECT");
    // Leaves right after the press. The reward must still arrive, and no message may follow.
    leaving.request_stop();
    EXPECT_THROW(Wait(screen), Cancelled);
    Until([&] { return mission->Collected(); });
    App::Pump(200);
    EXPECT_EQ(FindText("OK"), nullptr);
}

TEST_F(Missions, TheMapsListFollowsTheDay) {
    auto& list = *Make("ui/contracts/DailyMissions", &canvas->Owner()).GetComponent<DailyMissionProgressList>();
    list.Setup(client->GameData());
    App::Pump(5);
    EXPECT_TRUE(FindText("2/2"));
    DailyMissionsDto day;
    day.EndAt = DeviceUtcNow() + std::chrono::hours(1);
    // The new day has one mission in place of the old ones, so its "1204/5000" must appear and
    // "2/2" must go.
    day.Missions = {{.MissionDefinition = Get<MissionDefinition>("mis_jump"), .Current = 1204, .Target = 5000}};
    GameDataUpdate update;
    update.UpdatedDailyMissions = day;
    client->GameData().SetData(update);
    App::Pump(5);
    EXPECT_FALSE(FindText("2/2"));
    EXPECT_TRUE(FindText("1204/5000"));
    list.CleanUp();
    App::Pump(2);
    EXPECT_FALSE(FindText("1204/5000"));
}

}  // namespace
