// Signing in, sessions, and what every call has in common.
#include "backend/QvrRestApiException.h"
#include "backend/tests/ClientFixture.h"
#include "engine/core/Time.h"
#include "engine/services/ProtectedStorage.h"
#include "foundation/TimeController.h"
#include "model/ChatSettings.h"

namespace {
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class SessionTests : public ClientFixture {};

TEST_F(SessionTests, ALoginOutlivesTheRunAndNeverLiesInAPlainFile) {
    Answers("POST /access/register/guest", R"({"token":"secret-1"})");
    EXPECT_FALSE(client->HasLoginToken());
    Wait(client->RegisterAsGuest("Mio"));
    EXPECT_THAT(Calls(), ElementsAre(R"(POST /access/register/guest {"username":"Mio","language":"English"})"));
    Wait(client->StartSession());
    EXPECT_EQ(LastHeaders().Get("Authorization"), "Bearer secret-1");

    Restart();
    ASSERT_TRUE(client->HasLoginToken());
    Answers("POST /access/validate-token", R"({"valid":true,"replacementToken":"secret-2"})");
    EXPECT_TRUE(Wait(client->ValidateLoginToken()));
    Wait(client->StartSession());
    EXPECT_EQ(LastHeaders().Get("Authorization"), "Bearer secret-2");
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) EXPECT_THAT(Files::Read(entry.path()), Not(HasSubstr("secret-")));
    EXPECT_THAT(log.lines, Not(Contains(HasSubstr("secret-"))));

    client->DeleteLoginToken();
    Restart();
    EXPECT_FALSE(client->HasLoginToken());
}

TEST_F(SessionTests, WhoMovesHouseTakesTheirLoginsAlong) {
    const auto home = [&](const std::string& name) {
        Folders::Set(folder / name, folder / "cache", folder);
        return LocalJsonStorage(folder / name / "GameServers/quay");
    };
    const auto old = home("old");
    const auto oldName = old.GetFullFilePath("GameServerClient.SaveData");
    ProtectedStorage::Save(oldName, "from yesterday");
    EXPECT_EQ(LoginToken(old).Token(), "from yesterday");
    EXPECT_EQ(ProtectedStorage::Load(oldName), std::nullopt);
    const auto data = [&](const char* name) { return (folder / name / "HomeServer").string(); };
    ProtectedStorage::Save(oldName, "to the server at home");
    EXPECT_EQ(LoginToken(old, data("old")).Token(), "to the server at home");

    std::filesystem::rename(folder / "old", folder / "new");
    const auto moved = home("new");
    EXPECT_EQ(LoginToken(moved).Token(), "from yesterday");
    const auto nobody = [](const auto&) -> std::optional<std::string> { throw KeyringError("locked", true); };
    const auto keyring = std::exchange(Keyring::Current.Find, nobody);
    EXPECT_THROW(LoginToken{moved}, KeyringError);
    EXPECT_EQ(LoginToken(moved, data("new")).Token(), "to the server at home");
    EXPECT_THROW(LoginToken(moved, data("other")), KeyringError);  // somebody may have played there
    LoginToken::BeginBeside(data("other"));
    EXPECT_FALSE(LoginToken(moved, data("other")).IsHeld());
    Keyring::Current.Find = keyring;
}

TEST_F(SessionTests, ARunLeavesNothingToTheNext) {
    const auto token = run->Token();
    const auto link = ChatSettings::SessionLinkLibrary->Add("https://example.com");
    TimeController::SetPauseState(true);
    Restart();
    EXPECT_TRUE(token.stop_requested());
    EXPECT_EQ(ChatSettings::SessionLinkLibrary->Find(link), "");
    App::Pump(61);
    EXPECT_NEAR(Time::Scale(), 1, 1e-5f);
}

TEST_F(SessionTests, AClockThatWasOnceAheadHidesNoNews) {
    client->NewsFeedState().MarkFeedAsSeen(QvrTime::UtcNow() + std::chrono::days(60));
    Restart();
    EXPECT_LE(client->NewsFeedState().LastLook, QvrTime::UtcNow());
}

TEST_F(SessionTests, ModelsComeAndGoWithTheSession) {
    std::vector<std::string> events;
    const auto note = [&](auto& event, const char* name) {
        event.Add([&, name](const auto&) { events.push_back(name); });
    };
    note(client->OnAccountLoaded, "account"), note(client->OnAccountUnloaded, "no account");
    note(client->OnGameDataLoaded, "game data"), note(client->OnGameDataUnloaded, "no game data");
    note(client->OnMailboxLoaded, "mailbox"), note(client->OnMailBoxUnloaded, "no mailbox");
    EXPECT_THROW(client->GameData(), std::logic_error);
    Wait(client->StartSession());
    EXPECT_EQ(client->Account().Username(), "Mio");
    EXPECT_EQ(client->Mailbox().TotalCount(), 2);
    Wait(client->StartSession());
    EXPECT_THAT(events, ElementsAre("account", "game data", "mailbox", "no account", "no game data", "no mailbox",
                                    "account", "game data", "mailbox"));
    Wait(transport->SyncMaintenanceState({}));
    EXPECT_EQ(LastHeaders().Get("QVR-Active-Session-Id"), "s1");
    client->ClearSession();
    Wait(transport->SyncMaintenanceState({}));
    EXPECT_FALSE(LastHeaders().Has("QVR-Active-Session-Id"));
    EXPECT_FALSE(client->HasSession());
}

TEST_F(SessionTests, TheModelIsUpToDateBeforeTheCallerGoesOn) {
    Wait(client->StartSession());
    Answers(
        "POST /game-logic/purchase/currency-bundle/purse",
        R"({"gameDataUpdate":{"updatedWallet":{"currencyBundle":{"contents":[{"currencyDefinitionId":"cash","amount":900}]}}}})");
    client->GameData().Wallet().OnChange.Add([] { throw std::runtime_error("a screen's mistake"); });
    Wait(client->PurchaseCurrency(Find<CurrencyBundlePurchase>("purse")));  // it was bought, whoever stumbles over it
    EXPECT_EQ(client->GameData().Wallet().CurrencyBundle().AmountOf(Find<CurrencyDefinition>("cash")), 900);
    EXPECT_THAT(log.lines, Contains(HasSubstr("a screen's mistake")));
}

TEST_F(SessionTests, RefusalsSpeakThePlayersLanguage) {
    struct Case {
        TestServer::Reply reply;
        std::string message, errorId;
        bool requiresReboot;
    };
    const auto path = "GET /account/mailbox/mail";
    Wait(client->StartSession());
    for (const auto& [reply, message, errorId, requiresReboot] :
         {Case{Refusal(R"({"errorId":"poor","params":["300"]})"), "You need 300 more", "poor", false},
          Case{Refusal(R"({"errorId":"poor","requireClientReboot":true})"), "You need {0} more", "poor", true},
          Case{Refusal(R"({"errorId":"odd"})"), "Something went wrong.\n\nUnknown Error Id: odd", "odd", false}}) {
        Answers(path, reply);
        try {
            Wait(client->RetrieveAllMail());
            ADD_FAILURE() << message;
        } catch (const QvrRestApiException& error) {
            EXPECT_EQ(error.what(), message);
            EXPECT_EQ(error.ErrorId(), errorId);
            EXPECT_EQ(error.RequiresReboot, requiresReboot);
        }
    }
    Answers(path, {500, R"({"error":"Oops","message":"No","statusCode":503})"});
    EXPECT_EQ(FailureOf(client->RetrieveAllMail()), "No");
    for (const auto& rubbish : {TestServer::Reply{200, "<html>Sign in to the hotel</html>"}, Refusal("<html>"),
                                TestServer::Reply{.body = "{}", .isCutOff = true}}) {
        Answers(path, rubbish);
        EXPECT_THROW(Wait(client->RetrieveAllMail()), HttpError);
    }
    Answers(path, "{}");
    EXPECT_THAT(Wait(client->RetrieveAllMail()), IsEmpty());  // the next one works
}

TEST_F(SessionTests, WhatLinksBringStaysOneSegment) {
    Answers("GET /build-share/..%2F..%2Faccount%3Fx%23", R"({"buildShare":{"viewCount":3}})");
    EXPECT_EQ(Wait(client->GetBuildShare("../../account?x#")).ViewCount, 3);
    Calls();
    for (const auto* id : {"", ".", ".."}) EXPECT_THROW(Wait(client->GetLobbyCodeShareUri(id)), std::invalid_argument);
    EXPECT_THAT(Calls(), IsEmpty());
}

TEST_F(SessionTests, TheServerSaysWhenItCloses) {
    const auto say = [&](const std::string& allowed, std::chrono::seconds in) {
        Answers("GET /game-server-data/maintenance-state",
                {500,
                 "",
                 {{"QVR-Maintenance-Allowed", allowed},
                  {"QVR-Maintenance-Start-Date", ToIso8601(QvrTime::UtcNow() + in)}}});
        FailureOf(transport->SyncMaintenanceState({}));
        return std::pair(transport->IsMaintenanceScheduled(), transport->IsMaintenanceActive());
    };
    using std::chrono::hours;
    EXPECT_EQ(say("0", hours(1)), std::pair(false, false));
    EXPECT_EQ(say("1", hours(1)), std::pair(true, false));
    EXPECT_EQ(say("True", hours(-1)), std::pair(false, true));
    EXPECT_EQ(say("yes", hours(1)), std::pair(false, true));  // unreadable: nothing new
    EXPECT_THAT(log.lines, Contains(HasSubstr("Failed to parse maintenance headers.\nQVR-Maintenance-Allowed: yes")));
    EXPECT_EQ(say("false", hours(1)), std::pair(false, false));
}

TEST_F(SessionTests, TheServersNameComesWithAnyAnswer) {
    Answers("GET /game-server-data/game-server-details", R"({"gameServerDetails":{"name":"asked"}})");
    EXPECT_EQ(Wait(client->GetGameServerDetails()).Name, "asked");
    HttpHeaders identity{
        {"QVR-Game-Server-Name", "told"}, {"QVR-Game-Server-Environment", "Staging"}, {"QVR-Build-Version", "1.2.3"}};
    const auto path = "GET /game-server-data/maintenance-state";
    Answers(path, {200, "{}", identity});
    Wait(transport->SyncMaintenanceState({}));
    EXPECT_EQ(Wait(client->GetGameServerDetails()).Name, "asked");  // a part of it is missing
    identity.Add("QVR-Pack-Version", "1.2.4");
    Answers(path, {200, "{}", identity});
    Wait(transport->SyncMaintenanceState({}));
    Calls();
    EXPECT_EQ(Wait(client->GetGameServerDetails()).ToString(), "'told' /// Env Staging / Build 1.2.3 / Pack 1.2.4");
    EXPECT_THAT(Calls(), IsEmpty());
}

}  // namespace
