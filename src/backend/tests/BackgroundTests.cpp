// What the client does by itself: keeping missions, passes, contracts, districts and the device's token current.
#include "backend/tests/ClientFixture.h"

namespace {
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// Feeds the client a session and then compares the calls that it makes unasked. Tests run in
// steps: prepare answers, move time or state, and let Settle collect what was sent since the last
// look.
class BackgroundTests : public ClientFixture {
protected:
    // The argument is the inside of the gameData object, without its braces. The calls made at the
    // start are dropped by Settle, so a test sees those that come later.
    void Begin(const std::string& gameData) {
        Answers("POST /access/start-new-session", R"({"sessionId":"s1","gameData":{)" + gameData + "}}");
        Wait(client->StartSession());
        Settle();
    }
    // Waits for the running requests, then gives the calls since the last time. The session start
    // is left out, as it is the test's own doing.
    std::vector<std::string> Settle() {
        WaitUntilTrue([&] { return !client->AnyRequestsInFlight(); });
        auto calls = Calls();
        std::erase(calls, "POST /access/start-new-session");
        return calls;
    }
    // What is passed as more follows a complete member, so it must be empty or begin with a comma.
    static std::string Car(const std::string& id, const std::string& more) {
        return R"({"carDefinitionId":")" + id + R"(","levelInfo":{"progressionPathDefinitionId":"path"})" + more + "}";
    }
    // Puts the daily missions and race passes far into the future, so that neither is due and
    // their calls do not mix with those under test.
    static constexpr auto Calm = R"("dailyMissions":{"endAt":"2100-01-01T00:00:00Z"},
        "wallet":{"racePassLastRefreshedAt":"2100-01-01T00:00:00Z"})";
    const std::string inAnHour = ToIso8601(DeviceUtcNow() + std::chrono::hours(1));
};

TEST_F(BackgroundTests, ANewSessionCatchesUp) {
    Answers("POST /access/start-new-session",
            R"({"sessionId":"s1","account":{"language":"French"},"gameData":{
        "cars":[)" +
                Car("kei", R"(,"contractsInfo":{"contracts":[
            {"id":"done","state":2,"expiresAt":"2100-01-01T00:00:00Z"}, {"id":"late","expiresAt":"2020-01-01T00:00:00Z"},
            {"id":"won","state":1,"expiresAt":"2020-01-01T00:00:00Z"}]})") +
                "," +
                Car("van",
                    R"(,"districtAccessStates":[{"districtDefinitionId":"harbour","earnedKeyIds":["harbour_Key1"]}])") +
                R"(],"player":{"activeCarDefinitionId":"kei"}}})");
    // Begin is not used here, since it would throw away the very calls that this test is about.
    Wait(client->StartSession());
    // The car that has the keys opens its district, whichever is being driven. What stays due is asked for again.
    const auto calls = Settle();
    // The set removes repeats. Of the contracts, the one in state 2 is cleared and the expired one
    // without a state is refreshed, while the one in state 1 is left alone although its date has
    // passed. Missions and race passes are refreshed because the data says nothing of them.
    EXPECT_THAT(
        std::set(calls.begin(), calls.end()),
        UnorderedElementsAre("POST /game-logic/car/kei/contracts/done/clear", "POST /game-logic/daily-missions/refresh",
                             "POST /game-logic/refresh-race-passes", "POST /game-logic/car/kei/contracts/late/refresh",
                             "POST /game-logic/car/van/districts/harbour/unlock"));
    EXPECT_EQ(QvrLocalizationController::ActiveLanguage(), Language::French);
    // The language is shared by the whole process, so it is put back for the tests that follow.
    QvrLocalizationController::SetUserLanguage(Language::English);
}

TEST_F(BackgroundTests, AContractExpiresWhenNobodyDrivesForIt) {
    Begin(std::string(Calm) + R"(,"cars":[)" +
          Car("kei", R"(,"contractsInfo":{"contracts":[{"id":"a","expiresAt":")" + inAnHour +
                         R"("},{"id":"b","expiresAt":")" + inAnHour + R"("}]})") +
          "]");
    const auto refresh = [&](const std::string& contract) {
        const auto call = "POST /game-logic/car/kei/contracts/" + contract + "/refresh";
        // The answer removes the contract from the car. If it stayed there, it would still be due
        // and be asked for again, and the exact matches below would fail.
        Answers(call, R"({"gameDataUpdate":{"updatedCars":[{"carDefinitionId":"kei","contracts":{"removed":[")" +
                          contract + "\"]}}]}}");
        return call;
    };
    const auto refreshA = refresh("a"), refreshB = refresh("b");
    const auto& contracts = client->GameData().Cars()[0]->ContractsInfo().Contracts();
    // Two locks on the same contract, to show that it stays held until both are released.
    auto race = client->LockContractStateChange(contracts[0]), attempt = client->LockContractStateChange(contracts[0]);
    // Two hours ahead is one hour past the end of both contracts. Only the unlocked b may then be
    // refreshed.
    QvrTime::SyncUtcNowWithTimeServer(DeviceUtcNow() + std::chrono::hours(2));
    App::Pump(3);
    EXPECT_THAT(Settle(), ElementsAre(refreshB));
    race.Dispose();
    // One lock is left, so a is still held back. It is refreshed once the second goes, without
    // more time having to pass.
    EXPECT_THAT(Settle(), IsEmpty());
    attempt.Dispose();
    EXPECT_THAT(Settle(), ElementsAre(refreshA));
    // The synced clock outlives the test, so the two hours are taken back.
    QvrTime::SyncUtcNowWithTimeServer(DeviceUtcNow());
}

TEST_F(BackgroundTests, TheServersClosingTimeAndItsClockAreAskedForRegularly) {
    const auto call = "GET /game-server-data/maintenance-state", clock = "GET /game-server-details/utc-now";
    Answers(clock, R"({"utcNow":")" + ToIso8601(DeviceUtcNow() + std::chrono::hours(2)) + "\"}");
    Answers(call, {503, ""});
    // 890 is just too short and 20 more is enough, which places the regular request between 890
    // and 910.
    App::Pump(890, 0.1);
    EXPECT_THAT(Settle(), IsEmpty());
    App::Pump(20, 0.1);
    EXPECT_THAT(Settle(), UnorderedElementsAre(call, clock));  // it failed, and the next one comes all the same
    // The server's clock is two hours ahead. The bound of 119 minutes leaves room for the time
    // spent on the way and in the test.
    EXPECT_GT(QvrTime::UtcNow(), DeviceUtcNow() + std::chrono::minutes(119));
    Answers(clock, R"({"utcNow":")" + ToIso8601(DeviceUtcNow()) + "\"}");
    // Coming back from a pause asks at once, without waiting for the interval. The answer prepared
    // above also brings the clock back to the device's time.
    App::OnPause(true), App::OnPause(false);
    EXPECT_THAT(Settle(), UnorderedElementsAre(call, clock));
    App::Pump(900, 0.1);
    EXPECT_THAT(Settle(), UnorderedElementsAre(call, clock));
    // After the reset even a wait longer than the interval must bring no request.
    run.reset();
    App::Pump(1000, 0.1);
    EXPECT_THAT(Calls(), IsEmpty());
}

TEST_F(BackgroundTests, TheServerKnowsTheDeviceWhileItWantsMessages) {
    Begin(Calm);
    // The token is sent as soon as notifications are enabled, with an empty list when no
    // categories are chosen. Disabling them withdraws the same token.
    GameplaySettings::EnableOrUpdateNotifications({"device"}, {});
    EXPECT_THAT(Settle(), ElementsAre(R"(POST /account/push-notifications/token )"
                                      R"({"pushToken":"device","subscribedNotificationCategoryDefinitionIds":[]})"));
    const auto gone = R"(DELETE /account/push-notifications/token {"pushToken":"device"})";
    GameplaySettings::DisableNotifications();
    EXPECT_THAT(Settle(), ElementsAre(gone));
    GameplaySettings::EnableOrUpdateNotifications({"device"}, {});
    // Registers the device again so that the logout has a token to withdraw. The call itself was
    // checked above and is dropped here.
    Settle();
    // The deletion is made to fail, to show that the logout still ends, switches notifications off
    // and leaves a line in the log.
    Answers("DELETE /account/push-notifications/token", {503, ""});
    Wait(client->Logout());
    EXPECT_THAT(Settle(), ElementsAre(gone));  // once, and the logout goes on without an answer
    EXPECT_FALSE(GameplaySettings::NotificationsEnabled());
    EXPECT_THAT(log.lines, Contains(testing::HasSubstr("Failed to delete push token: ")));
}

}  // namespace
