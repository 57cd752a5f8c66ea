// Answers that get lost, for a moment or for long, and games that are closed meanwhile.
#include "backend/tests/ClientFixture.h"
#include "engine/core/Waits.h"
#include "engine/net/HttpTransfers.h"

namespace {
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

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
    std::string Buy() { return FailureOf(client->PurchaseCurrency(Find<CurrencyBundlePurchase>("purse"))); }
    std::string Kept() const { return Files::Read(folder / "UnansweredCalls.json"); }
    Ref<Contract> Sign() {
        const std::string contract = R"({"id":"c1","expiresAt":"2100-01-01T00:00:00Z",
            "races":[{"raceDefinitionId":"race","entryCode":"e1"}],"challenges":[{"challengeDefinitionId":"trial"}]})";
        Answers("POST /game-logic/car/kei/contracts/start/regular/tyre",
                R"({"gameDataUpdate":{"updatedCars":[{"carDefinitionId":"kei","contracts":{"updated":[)" + contract +
                    "]}}]}}");
        Answers("GET /game-logic/game-data", R"({"gameData":{"player":{"activeCarDefinitionId":"kei"},
            "dailyMissions":{"endAt":"2100-01-01T00:00:00Z"},
            "wallet":{"racePassLastRefreshedAt":"2100-01-01T00:00:00Z"},
            "cars":[{"carDefinitionId":"kei","contractsInfo":{"contracts":[)" +
                                                 contract + "]}}]}}");
        return Wait(client->StartRegularContract(&Car("kei"), Find<CarEarnableDefinition>("tyre")));
    }
    int Cash() { return client->GameData().Wallet().CurrencyBundle().AmountOf(Find<CurrencyDefinition>("cash")); }

    static constexpr auto Purse = "/game-logic/purchase/currency-bundle/purse";
    static constexpr auto Books = R"({"gameData":{"player":{"activeCarDefinitionId":"kei"},
        "dailyMissions":{"endAt":"2100-01-01T00:00:00Z"}, "cars":[{"carDefinitionId":"kei"}, {"carDefinitionId":"van"}],
        "wallet":{"currencyBundle":{"contents":[{"currencyDefinitionId":"cash","amount":900}]},
                  "racePassLastRefreshedAt":"2100-01-01T00:00:00Z"}}})";
};

TEST_F(UnansweredTests, APaymentIsTheSameUntilItIsAnswered) {
    LoseAnswers(std::string("POST ") + Purse);
    Answers("GET /game-logic/game-data", Books);
    EXPECT_NE(Buy(), "");
    EXPECT_EQ(Cash(), 900) << "the player sees what came of it";
    EXPECT_NE(Buy(), "");
    Restart();
    Begin();
    Answers(std::string("POST ") + Purse, "{}");
    EXPECT_THAT(Buy(), HasSubstr("paid_before")) << "the money was there already";
    EXPECT_EQ(Ids(Purse).size(), 1u);
    EXPECT_EQ(Buy(), "");
    EXPECT_EQ(Ids(Purse).size(), 2u);
}

TEST_F(UnansweredTests, ThePaymentThatComesOnlyNowIsNone) {
    LoseAnswers(std::string("POST ") + Purse);
    EXPECT_NE(Buy(), "");
    Answers(std::string("POST ") + Purse, R"({"gameDataUpdate":{"updatedWallet":{
        "currencyBundle":{"contents":[{"currencyDefinitionId":"cash","amount":900}]}}}})");
    EXPECT_EQ(Buy(), "");
    EXPECT_EQ(Ids(Purse).size(), 1u);
}

// At first the player may not have noticed. Later they want more of it, but an entry is still unused.
TEST_F(UnansweredTests, AfterAWhileAPaymentIsANewOne) {
    const auto contract = Sign();
    const auto enter = [&] { return FailureOf(client->PurchaseEntryCode(contract->Races()[0].get())); };
    const std::string entry = "/game-logic/car/kei/contracts/c1/races/race/purchase-entry-code";
    for (const auto& path : {std::string(Purse), entry}) LoseAnswers("POST " + path);
    EXPECT_NE(enter(), "");
    for (int i = 0; i < 2; ++i) EXPECT_NE(Buy(), "");
    EXPECT_EQ(Ids(Purse).size(), 1u);
    const Scope asBefore(
        [before = std::exchange(UnansweredCalls::TimeToLook, 0)] { UnansweredCalls::TimeToLook = before; });
    EXPECT_NE(Buy(), "");
    EXPECT_EQ(Ids(Purse).size(), 2u);
    EXPECT_NE(enter(), "");
    EXPECT_EQ(Ids(entry).size(), 1u);

    WaitUntilTrue([&] { return !Kept().contains(Purse); });
    EXPECT_THAT(Kept(), HasSubstr(entry));
}

// Breaks the first connections in these ways.
struct BadCable final : HttpTransfers::Line {
    using Kind = HttpError::Kind;
    explicit BadCable(std::vector<Kind> breaks) : breaks(std::move(breaks)) {
        HttpTransfers::InPlaceOfTheNetwork = this;
    }
    int Start(HttpRequest, double, HttpTransfers::Ended ended) override {
        PostToMain([ended, kind = breaks.front()] { ended({}, std::make_exception_ptr(HttpError(kind, "?"))); });
        breaks.erase(breaks.begin());
        if (breaks.empty()) HttpTransfers::InPlaceOfTheNetwork = nullptr;
        return 0;
    }
    void Cancel(int) override {}
    std::vector<Kind> breaks;
};

TEST_F(UnansweredTests, AnEntryThatNeverLeftIsNotPaid) {
    using enum HttpError::Kind;
    const auto contract = Sign();
    const Ref race = contract->Races()[0].get();
    const auto isPaidAfter = [&](std::vector<HttpError::Kind> breaks) {
        const BadCable cable(std::move(breaks));
        EXPECT_NE(FailureOf(client->PurchaseEntryCode(race)), "");
        return client->IsEntryPaid(*race);
    };
    EXPECT_FALSE(isPaidAfter({NotConnected}));
    EXPECT_TRUE(isPaidAfter({Failed, NotConnected})) << "the server may have heard the first one";
    EXPECT_TRUE(isPaidAfter({NotConnected})) << "that was before";
}

TEST_F(UnansweredTests, AnEntryIsPaidUntilARaceBegins) {
    const auto contract = Sign();
    const Ref race = contract->Races()[0].get();
    EXPECT_FALSE(client->IsEntryPaid(*race));
    for (int races = 1; races < 3; ++races) {
        for (int tries = 0; tries < 2; ++tries) Wait(client->PurchaseEntryCode(race));
        EXPECT_TRUE(client->IsEntryPaid(*race));
        EXPECT_EQ(Ids("/game-logic/car/kei/contracts/c1/races/race/purchase-entry-code").size(), std::size_t(races));
        client->UseEntry(*race);
        EXPECT_FALSE(client->IsEntryPaid(*race));
    }
}

TEST_F(UnansweredTests, NothingElseIsInTheFile) {
    const std::string path = "/access/login/email/complete";
    LoseAnswers("POST " + path);
    LoseAnswers(std::string("POST ") + Purse);
    EXPECT_NE(FailureOf(client->CompleteLoginWithEmail("mio@example.com", "123456")), "");
    EXPECT_NE(Buy(), "");
    EXPECT_THAT(Kept(), HasSubstr(Purse));
    EXPECT_THAT(Kept(), Not(HasSubstr("123456")));
    Files::Save(folder / "UnansweredCalls.json", R"({"calls":[{"id":"x","body":"{\"code\":\"123456\"}"}]})");
    Restart();
    EXPECT_THAT(Kept(), Not(HasSubstr("123456"))) << "of an older version";
}

// Refused for who asks, or because the server has trouble of its own.
TEST_F(UnansweredTests, WhoIsTurnedAwayReportsLater) {
    const auto contract = Sign();
    const std::string report = "POST /game-logic/car/kei/contracts/c1/races/race/result";
    Answers(report, Refusal(R"({"errorId":"signed_in_elsewhere","requireClientReboot":true})"));
    EXPECT_NE(FailureOf(client->ReportContractRaceResult(contract->Races()[0].get(), true)), "");

    const auto isReported = [&] {
        Restart();
        Calls();
        Wait(client->StartSession());
        Settle();
        return std::ranges::any_of(Calls(), [&](const auto& call) { return call.starts_with(report); });
    };
    Answers("POST /access/start-new-session", R"({ "sessionId": "s2", "account": { "id": "somebody else" } })");
    EXPECT_FALSE(isReported());
    Answers("POST /access/start-new-session", Session);
    for (const int status : {429, 503, 507}) {
        Answers(report, {status, fmt::format(R"({{"statusCode":{}}})", status)});
        EXPECT_TRUE(isReported()) << status;
    }
    Answers(report, Refusal(R"({"errorId":"poor"})"));
    EXPECT_TRUE(isReported());
    EXPECT_FALSE(isReported()) << "the server has looked at it";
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
        if (entry.is_regular_file()) EXPECT_THAT(Files::Read(entry.path()), Not(HasSubstr(Ids(path).front())));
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
    const auto contract = Sign();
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

// The game has lost an answer and asks how things stand. Meanwhile the player goes on.
TEST_F(UnansweredTests, AnOlderAnswerSetsNothingBack) {
    LoseAnswers(std::string("POST ") + Purse);
    const auto whileAskingFor = [&](const std::string& path, const std::function<Task<>()>& act) {
        Answers("GET " + path, {.body = "{}", .delay = 0.1});
        const auto lost = client->PurchaseCurrency(Find<CurrencyBundlePurchase>("purse"));
        WaitUntilTrue([&] { return server.Paths().back() == path; });
        Wait(act());
        EXPECT_NE(FailureOf(lost), "");
        Settle();
    };
    Answers("POST /access/connect/email/complete", R"({"token":"t2","credentials":{"hasEmail":true}})");
    whileAskingFor("/account/credentials", [&] { return client->CompleteConnectEmail("mio@example.com", "123456"); });
    EXPECT_TRUE(client->Credentials().HasEmail());

    Calls();
    whileAskingFor("/game-logic/game-data", [&] { return client->ReportTrackablesProgress({}); });
    EXPECT_EQ(std::ranges::count(Calls(), "GET /game-logic/game-data"), 2) << "which of both is newer nobody knows";
}

// The server has counted them, and tells the second time all that the player had at that moment.
TEST_F(UnansweredTests, ReportsAreAnsweredBeforeWhatFollows) {
    const std::string tricks = "POST /game-logic/trackables/progress";
    const auto wallet = [](int cash) {
        return fmt::format(R"({{"gameDataUpdate":{{"updatedWallet":{{"currencyBundle":{{"contents":[
            {{"currencyDefinitionId":"cash","amount":{}}}]}}}}}}}})",
                           cash);
    };
    LoseAnswers(tricks);
    const auto report = client->ReportTrackablesProgress({});
    WaitUntilTrue([&] { return !client->AnyRequestsInFlight(); });
    Answers(tricks, {.body = wallet(500), .delay = 0.1});
    Answers(std::string("POST ") + Purse, wallet(900));
    EXPECT_EQ(Buy(), "");
    Wait(report);
    EXPECT_EQ(Cash(), 900);
}

// Nothing comes back, no refusal either.
TEST_F(UnansweredTests, ASilentServerIsAskedOnce) {
    Answers("GET /account", {.delay = 60});
    LoseAnswers(std::string("POST ") + Purse);
    const double from = Time::RealNow();
    EXPECT_NE(Buy(), "");
    Calls();
    App::Pump(600, 0.1);
    EXPECT_THAT(Calls(), Not(Contains("GET /account")));
    Wait(client->AwaitAnswers());
    EXPECT_LT(Time::RealNow() - from, 15);
}

}  // namespace
