// Answers that get lost, for a moment or for long, and games that are closed meanwhile.
#include "backend/tests/ClientFixture.h"
#include "engine/core/Waits.h"

namespace {
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

class UnansweredTests : public ClientFixture {
protected:
    UnansweredTests() { Begin(); }
    void Begin() {
        Wait(client->StartSession());
        Settle();
        Calls();
    }
    void Settle() {
        WaitUntilTrue([&] { return !client->AnyRequestsInFlight(); });
    }
    void LoseAnswers(const std::string& call) { Answers(call, {.body = "{}", .isCutOff = true}); }
    // Of the calls to that path, each once however often it was repeated.
    std::vector<std::string> Ids(const std::string& path) {
        std::vector<std::string> ids;
        for (const auto& request : server.Requests())
            if (const auto id = request.headers.Get("QVR-Call-Id");
                request.path == path && (ids.empty() || ids.back() != id))
                ids.push_back(id);
        return ids;
    }
    int Cash() { return client->GameData().Wallet().CurrencyBundle().AmountOf(Find<CurrencyDefinition>("cash")); }

    static constexpr auto Purse = "/game-logic/purchase/currency-bundle/purse";
    static constexpr auto Books = R"({"gameData":{"player":{"activeCarDefinitionId":"kei"},
        "dailyMissions":{"endAt":"2100-01-01T00:00:00Z"}, "cars":[{"carDefinitionId":"kei"}, {"carDefinitionId":"van"}],
        "wallet":{"currencyBundle":{"contents":[{"currencyDefinitionId":"cash","amount":900}]}}}})";
};

TEST_F(UnansweredTests, APaymentIsTheSameUntilItIsAnswered) {
    const auto buy = [&] { return FailureOf(client->PurchaseCurrency(Find<CurrencyBundlePurchase>("purse"))); };
    LoseAnswers(std::string("POST ") + Purse);
    Answers("GET /game-logic/game-data", Books);
    EXPECT_NE(buy(), "");
    EXPECT_EQ(Cash(), 900) << "the player sees what came of it";
    EXPECT_NE(buy(), "");
    Restart();
    Begin();
    Answers(std::string("POST ") + Purse, "{}");
    EXPECT_EQ(buy(), "");
    EXPECT_EQ(Ids(Purse).size(), 1u);
    EXPECT_EQ(buy(), "");
    EXPECT_EQ(Ids(Purse).size(), 2u);
}

// The first build may have been fitted, but another one has been since.
TEST_F(UnansweredTests, WhatHasBeenOvertakenIsWishedAnew) {
    const auto fit = [&](const char* tyre) {
        CarBuild build = Car("kei").Build();
        build.Wheels.SetFrontTires({Find<TireDefinition>(tyre)});
        return FailureOf(client->UpdateCarBuild(&Car("kei"), build));
    };
    const std::string path = "/game-logic/car/kei/update-build";
    for (const char* call : {"GET /account", "GET /game-logic/game-data"}) LoseAnswers(call);
    LoseAnswers("POST " + path);
    EXPECT_NE(fit("slick"), "");
    EXPECT_NE(fit("slick"), "");
    EXPECT_EQ(Ids(path).size(), 1u);
    Answers("POST " + path, "{}");
    EXPECT_EQ(fit("wide"), "");
    EXPECT_EQ(fit("slick"), "");
    EXPECT_EQ(Ids(path).size(), 3u);
}

TEST_F(UnansweredTests, AGuestGetsTheNameThatNobodyAnswered) {
    const std::string path = "/access/register/guest";
    client->ClearSession();
    LoseAnswers("POST " + path);
    EXPECT_NE(FailureOf(client->RegisterAsGuest("Mio")), "");
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.is_regular_file())
            EXPECT_THAT(Files::Read(entry.path()), testing::Not(testing::HasSubstr(Ids(path).front())));
    Restart();
    EXPECT_EQ(client->NameAskedFor(), "Mio");
    EXPECT_TRUE(client->HasAskedFor("Mio") && !client->HasAskedFor("Teska"));
    Answers("POST " + path, R"({"token":"t1"})");
    Wait(client->RegisterAsGuest("Mio"));
    EXPECT_EQ(Ids(path).size(), 1u);
    EXPECT_TRUE(client->HasLoginToken() && !client->HasAskedFor("Mio"));

    client->DeleteLoginToken();
    Answers("POST " + path, Refusal(R"({"errorId":"poor"})"));  // somebody else has it
    EXPECT_NE(FailureOf(client->RegisterAsGuest("Teska")), "");
    EXPECT_FALSE(client->HasAskedFor("Teska"));
}

TEST_F(UnansweredTests, WhatPlayersHaveDoneIsToldAgain) {
    Answers("POST /game-logic/car/kei/contracts/start/regular/tyre", R"({"gameDataUpdate":{"updatedCars":[{
        "carDefinitionId":"kei","contracts":{"updated":[{"id":"c1","expiresAt":"2100-01-01T00:00:00Z",
        "races":[{"raceDefinitionId":"race","entryCode":"e1"}],
        "challenges":[{"challengeDefinitionId":"trial"}]}]}}]}})");
    const auto contract = Wait(client->StartRegularContract(&Car("kei"), Find<CarEarnableDefinition>("tyre")));
    const std::string tricks = "/game-logic/trackables/progress";
    const std::string reports[] = {"/game-logic/car/kei/contracts/c1/races/race/result",
                                   "/game-logic/car/kei/contracts/c1/challenges/trial/result",
                                   "/tutorial/step/steering/complete", tricks};
    for (const auto& path : reports) LoseAnswers("POST " + path);
    EXPECT_NE(FailureOf(client->ReportContractRaceResult(contract->Races()[0].get(), true)), "");
    EXPECT_NE(FailureOf(client->ReportContractChallengeResult(contract->Challenges()[0].get(), true)), "");
    for (int i = 0; i < 2; ++i)
        EXPECT_NE(FailureOf(client->CompleteTutorialStep(Find<TutorialStepDefinition>("steering"))), "");
    const auto report = client->ReportTrackablesProgress({});
    WaitUntilTrue([&] { return !Ids(tricks).empty(); });
    Wait(client->AwaitAnswers());
    EXPECT_FALSE(report.IsDone());

    Restart();
    for (const auto& path : reports) Answers("POST " + path, "{}");
    Calls();
    Wait(client->StartSession());
    Settle();
    const auto calls = Calls();
    for (const auto& path : reports) {
        EXPECT_THAT(calls, Contains(testing::StartsWith("POST " + path)));
        EXPECT_EQ(Ids(path).size(), 1u) << path;
    }
    Begin();
    EXPECT_THAT(Calls(), IsEmpty());
}

// Nothing comes back, no refusal either.
TEST_F(UnansweredTests, ASilentServerIsAskedOnce) {
    Answers("GET /account", {.delay = 60});
    LoseAnswers(std::string("POST ") + Purse);
    const double from = Time::RealNow();
    EXPECT_NE(FailureOf(client->PurchaseCurrency(Find<CurrencyBundlePurchase>("purse"))), "");
    Calls();
    App::Pump(600, 0.1);
    EXPECT_THAT(Calls(), testing::Not(Contains("GET /account")));
    Wait(client->AwaitAnswers());
    EXPECT_LT(Time::RealNow() - from, 15);
}

}  // namespace
