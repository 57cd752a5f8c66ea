// Recorded runs on their way to other players and back.
#include "backend/tests/ClientFixture.h"
#include "cars/replay/CarReplaySerialiser.h"

namespace {
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

class ReplayTransferTests : public ClientFixture {
protected:
    ReplayTransferTests() {
        Wait(client->StartSession());
        Answers("POST /game-logic/car/kei/contracts/start/regular/tyre", R"({"gameDataUpdate":{"updatedCars":[
            {"carDefinitionId":"kei","contracts":{"updated":[{"id":"c1","expiresAt":"2100-01-01T00:00:00Z",
             "races":[{"raceDefinitionId":"race","entryCode":"e1"}]}]}}]}})");
        const auto contract = Wait(client->StartRegularContract(&Car("kei"), Find<CarEarnableDefinition>("tyre")));
        race = contract->Races()[0].get();
        Answers("GET /race-replay/race",
                R"({"found":true,"id":"r1","submittedBy":{"id":"a2","username":"Tarn"},"replaySerializerVersion":1,)"
                R"("finishLineCrossedAt":61.5,"scoringValue":60,"replayDownloadUri":")" +
                    server.Url("/store/r1") + "\"}");
        Calls();
    }
    static std::string File(int frames = 3) {
        CarReplay replay;
        for (int frame = 0; frame < frames; ++frame) replay.FrameInputs.push_back({});
        replay.Keyframes.emplace_back();
        const auto bytes = CarReplaySerialiser::Serialize(replay);
        return {bytes.begin(), bytes.end()};
    }
    void Submit(float score) {
        Wait(client->SubmitContractRaceReplay(race, std::make_shared<CarReplay>(), StartLinePosition::Left, score, 62));
    }
    Ref<ContractRace> race;
};

TEST_F(ReplayTransferTests, AnOpponentIsFoundWithItsRun) {
    Answers("GET /store/r1", File());
    const auto opponent = Wait(client->FindOpponent(race));
    ASSERT_TRUE(opponent.OpponentFound);
    EXPECT_EQ(opponent.Account->Username(), "Tarn");
    EXPECT_EQ(TotalSeconds(opponent.FinishLineCrossedAt), 61.5);
    EXPECT_EQ(opponent.Replay->Frames(), 3);
    Calls();
    Answers("GET /race-replay/race", "{}");
    EXPECT_FALSE(Wait(client->FindOpponent(race)).OpponentFound);
    EXPECT_THAT(Calls(), ElementsAre("GET /race-replay/race"));
}

TEST_F(ReplayTransferTests, OnlyDamagedRunsAreReported) {
    const auto report = "POST /race-replay/report-corrupt/r1";
    Answers("GET /store/r1", {503, ""});
    EXPECT_FALSE(Wait(client->FindOpponent(race)).OpponentFound);
    auto calls = Calls();
    EXPECT_EQ(std::ranges::count(calls, "GET /race-replay/race"), 3);
    EXPECT_EQ(std::ranges::count(calls, "GET /store/r1"), 9);
    EXPECT_THAT(calls, Not(Contains(report)));

    Answers("GET /store/r1", "no replay");
    EXPECT_FALSE(Wait(client->FindOpponent(race)).OpponentFound);
    WaitUntilTrue([&] { return !client->AnyRequestsInFlight(); });
    EXPECT_EQ(std::ranges::count(Calls(), report), 3);

    Answers("GET /store/r1", {.delay = 30});
    CancelSource leaving;
    const auto search = client->FindOpponent(race, leaving.get_token());
    WaitUntilTrue([&] { return server.Paths().back() == "/store/r1"; });
    leaving.request_stop();
    WaitUntilTrue([&] { return search.IsDone(); });
    EXPECT_TRUE(search.WasCancelled());
    EXPECT_THAT(Calls(), Not(Contains(report)));
}

TEST_F(ReplayTransferTests, ARunIsSubmittedWhereItCounts) {
    Answers("POST /replay-file/begin-upload",
            R"({"replayFileId":"f1","uploadUri":")" + server.Url("/store/f1") + "\"}");
    for (const float score : {10.0f, 100.5f, std::numeric_limits<float>::quiet_NaN()}) Submit(score);
    EXPECT_THAT(Calls(), IsEmpty());
    Submit(100);
    const auto calls = Calls();
    ASSERT_EQ(calls.size(), 4u);
    EXPECT_EQ(calls[0], R"(POST /replay-file/begin-upload {"serializerVersion":1})");
    EXPECT_THAT(calls[1], HasSubstr("PUT /store/f1"));
    EXPECT_EQ(calls[2], R"(POST /replay-file/end-upload {"replayFileId":"f1"})");
    EXPECT_EQ(calls[3], R"(POST /race-replay/race {"entryCode":"e1","replayFileId":"f1","scoringValue":100.0,)"
                        R"("finishLineCrossedAt":62.0,"startLinePosition":"Left"})");
    Answers("PUT /store/f1", {403, ""});
    EXPECT_THROW(Submit(50), std::runtime_error);
    EXPECT_THAT(Calls(), Not(Contains(HasSubstr("end-upload"))));
}

}  // namespace
