// What players get of each other, and what those get who do not play fair.
#include "engine/net/PinnedKeys.h"
#include "gamedata/tests/TestDatabase.h"
#include "localserver/tests/OnlineGame.h"
#include "localserver/tests/ServerFixture.h"

using namespace RealtimeEvents;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

namespace {

class Together : public ServerFixture {
protected:
    Together() { Start(); }
    OnlineGame Join(const std::string& name) { return OnlineGame(Register(name)); }

    CarBuild Build(const char* car = "nibbet") { return CarBuild::Stock(Find<CarDefinition>(car)); }
    CruiseJoinDto Drive(OnlineGame& game, Language language = Language::English) {
        return game.Ask(JoinRandomCruise, {"brinehook", language, Build()});
    }
    static std::vector<std::string> TextsIn(const std::vector<UserMessageDto>& messages) {
        std::vector<std::string> texts;
        for (const auto& message : messages) texts.push_back(message.Message);
        return texts;
    }
    LogLines log;
};

TEST_F(Together, OnlyPlayersGetIn) {
    const auto mio = Join("Mio");
    const auto token = mio.transport->AuthToken();
    const std::pair<std::string, std::string> strangers[] = {{"wrong", "wrong"}, {token, "wrong"}, {token, ""}};
    for (const auto& [login, session] : strangers) {
        const RealtimeTransportRef stranger =
            MakeOwned<SocketIoRealtimeGameServerTransport>(server->Uri(), login, session);
        OnlineGame::WaitFor([&] { return stranger->ConnectionState() == RealtimeConnectionState::Broken; });
        stranger->Dispose();
    }
}

TEST_F(Together, InTheNetworkOnlyTheOwnerOfTheKeyIsTold) {
    options.address = "0.0.0.0";
    Start();
    Game game(PinnedKeys::Trust(server->Uri()));
    game.transport->SetPlayerAuthorization(game.Ask(Operations::RegisterAsGuest({"Mio", Language::English})).Token);
    const OnlineGame mio(std::move(game));
    EXPECT_EQ(mio.realtime->ConnectionState(), RealtimeConnectionState::Open);

    const auto address = PinnedKeys::Trust(server->Uri().substr(0, server->Uri().find('#')) + "#sha256//somebody=");
    const RealtimeTransportRef deceived = MakeOwned<SocketIoRealtimeGameServerTransport>(address, "token", "session");
    OnlineGame::WaitFor([&] { return deceived->ConnectionState() == RealtimeConnectionState::Broken; });
    EXPECT_THAT(log.lines.back(), testing::HasSubstr("another key"));
    deceived->Dispose();
}

TEST_F(Together, WhatIsSaidReachesTheChannel) {
    auto mio = Join("Mio"), tess = Join("Tess");
    EXPECT_EQ(mio.Ask(JoinChannel, {"lobby"}).UserCount, 1);
    const auto heard = mio.Follow(UserMessage, "lobby");
    const auto counts = mio.Follow(UserCountUpdated, "lobby");
    const auto system = mio.Follow(SystemMessage, "lobby"), toTess = tess.Follow(SystemMessage, "lobby");
    EXPECT_EQ(tess.Ask(JoinChannel, {"lobby"}).UserCount, 2);
    tess.Ask(SendMessage, {"lobby", "<b>hi</b>\n\n\n\nthere"});
    tess.Ask(SendMessage, {"elsewhere", "nobody hears that"});
    mio.Ask(SendMessage, {"lobby", std::string(1000, 'a')});
    OnlineGame::WaitFor([&] { return heard->size() == 2 && !counts->empty() && !system->empty(); });
    EXPECT_THAT(TextsIn(*heard), ElementsAre("<b>hi</b>\n\nthere", std::string(200, 'a')));
    EXPECT_EQ(heard->front().AccountId, tess.account);
    EXPECT_EQ(system->front().Context, tess.account.Id());
    EXPECT_EQ(tess.Ask(GetPlayerMetadata, {mio.account}).Username, "Mio");

    for (int i = 0; i < 10; ++i) tess.Ask(SendMessage, {"lobby", "me"});
    EXPECT_EQ(toTess->back().Type, SystemMessageType::SendErrorRateLimited);
    EXPECT_THAT(*heard, SizeIs(2 + 5));
    Pass(std::chrono::minutes(1));
    tess.Ask(SendMessage, {"lobby", "me again"});
    OnlineGame::WaitFor([&] { return heard->size() == 8; });

    tess.realtime->Dispose();
    OnlineGame::WaitFor([&] { return system->size() == 2 && counts->back().UserCount == 1; });
    EXPECT_EQ(system->back().Type, SystemMessageType::UserLeft);
}

TEST_F(Together, WhomManyReportIsSilentForAWhile) {
    auto rude = Join("Rude");
    std::vector<OnlineGame> others;
    for (const auto* name : {"Mio", "Tess", "Juno"}) others.push_back(Join(name));
    rude.Ask(JoinChannel, {"global-English"});
    const auto toRude = rude.Follow(SystemMessage, "global-English");
    const auto bans = others[0].Follow(AccountBanned);
    rude.Ask(SendMessage, {"global-English", "you all drive like my aunt"});
    for (int again = 0; again < 3; ++again) others[0].Ask(ReportMessage, {rude.account, "you all drive like my aunt"});
    for (auto& other : others) other.Ask(ReportMessage, {rude.account, "what was never said"});
    others[1].Ask(ReportMessage, {rude.account, "you all drive like my aunt"});
    EXPECT_THAT(*bans, IsEmpty());
    others[2].Ask(ReportMessage, {rude.account, "you all drive like my aunt"});
    OnlineGame::WaitFor([&] { return bans->size() == 1; });

    Pass(std::chrono::minutes(14));
    rude.Ask(SendMessage, {"global-English", "ha"});
    ASSERT_THAT(*toRude, SizeIs(1));
    EXPECT_EQ(toRude->front().Type, SystemMessageType::SendErrorBanned);
    EXPECT_EQ(toRude->front().Context, "60");
    Pass(std::chrono::minutes(1));
    rude.Ask(SendMessage, {"global-English", "sorry"});
    EXPECT_THAT(*toRude, SizeIs(1));
}

TEST_F(Together, CruisesBringPlayersTogether) {
    auto mio = Join("Mio"), tess = Join("Tess"), juno = Join("Juno");
    const auto first = Drive(mio);
    const std::string id = first.OnlineCruiseId;
    EXPECT_EQ(first.ResultType, LobbyJoinResultType::Success);
    const auto joined = mio.Follow(CruiseMemberJoined, id);
    const auto left = mio.Follow(CruiseMemberLeft, id);
    EXPECT_NE(Drive(juno, Language::Polish).OnlineCruiseId, first.OnlineCruiseId);
    const auto second = Drive(tess);
    EXPECT_EQ(second.OnlineCruiseId, first.OnlineCruiseId);
    ASSERT_THAT(second.Members, SizeIs(1));
    EXPECT_EQ(second.Members[0].AccountId, mio.account);
    EXPECT_EQ(second.Members[0].CarBuild.CarDefinition, Find<CarDefinition>("nibbet"));

    // The server says whose chunk it is, and to nobody outside.
    std::string chunk;
    Uuid sender;
    const auto listen = [&](OnlineGame& game) {
        return game.realtime->Subscribe(CruiseChunk, id,
                                        [&](const SocketIoBytes& bytes, const LobbyConnectionDto& from) {
                                            chunk.append(bytes.begin(), bytes.end());
                                            sender = from.AccountId;
                                        });
    };
    const auto atMio = listen(mio), atTess = listen(tess), atJuno = listen(juno);
    ServerGame::Wait(juno.realtime->SendBytes(BroadcastChunk, {'n', 'o'}, {first.OnlineCruiseId}));
    ServerGame::Wait(tess.realtime->SendBytes(BroadcastChunk, SocketIoBytes(100'000), {first.OnlineCruiseId}));
    ServerGame::Wait(tess.realtime->SendBytes(BroadcastChunk, {'o', 'k'}, {first.OnlineCruiseId}));
    OnlineGame::WaitFor([&] { return !chunk.empty(); });
    EXPECT_EQ(chunk, "ok");
    EXPECT_EQ(sender, tess.account);

    tess.LoseConnection();
    const auto again = tess.Ask(RejoinCruise, {first.OnlineCruiseId, Build()});
    EXPECT_EQ(again.ResultType, LobbyJoinResultType::Success);
    OnlineGame::WaitFor([&] { return joined->size() == 2; });
    EXPECT_THAT(*left, SizeIs(1));
    EXPECT_NE(joined->at(0).ConnectionId, joined->at(1).ConnectionId);

    const auto refused = [&](CruiseJoinDto answer) { EXPECT_NE(answer.ResultType, LobbyJoinResultType::Success); };
    refused(juno.Ask(RejoinCruise, {"unknown", Build()}));
    refused(juno.Ask(JoinRandomCruise, {"nowhere", Language::English, Build()}));
    refused(juno.Ask(JoinCruiseWithCode, {"brinehook", "?", Build()}));
    refused(juno.Ask(JoinRandomCruise, {"brinehook", Language::English, Build(), 1}));
}

TEST_F(Together, AFullCruiseTakesNobodyAndALonelyOneCloses) {
    std::vector<OnlineGame> games;
    for (int i = 0; i < 17; ++i) games.push_back(Join("Driver" + std::to_string(i)));
    for (int i = 0; i < 17; ++i) {
        const auto answer = games[i].Ask(JoinCruiseWithCode, {"brinehook", i % 2 ? "crew-7" : "CREW-7", Build()});
        EXPECT_EQ(answer.ResultType, i < 16 ? LobbyJoinResultType::Success : LobbyJoinResultType::FailedLobbyFull);
    }
    std::vector<std::string> cruises;
    for (auto& game : games) cruises.push_back(Drive(game).OnlineCruiseId);
    EXPECT_EQ(std::ranges::count(cruises, cruises[0]), 16);
    const auto moved = games[16].Follow(CruiseReconnectRequired, cruises[16]);
    auto late = Join("Late");
    EXPECT_EQ(Drive(late).OnlineCruiseId.Id(), cruises[16]);
    ServerGame::Wait(games[0].realtime->SendNoAck(LeaveCruise, {cruises[0]}));
    late.Ask(JoinChannel, {"x"});  // the server has read what came before
    ServerGame::Wait(late.realtime->SendNoAck(LeaveCruise, {cruises[16]}));
    OnlineGame::WaitFor([&] { return moved->size() == 1; });
}

TEST_F(Together, MeetsShowTheNewestBuilds) {
    auto mio = Join("Mio"), tess = Join("Tess");
    const auto meet = mio.Ask(JoinRandomCarMeet, {"dealer_slipway", Language::English, Build()});
    EXPECT_TRUE(meet.Success);
    EXPECT_TRUE(tess.Ask(JoinRandomCarMeet, {"dealer_slipway", Language::English, Build()}).Success);
    const auto builds = mio.Follow(CarBuildUpdated, meet.CarMeetId);
    for (const auto* car : {"rasuno", "drovarr", "skerrel"}) tess.Ask(UpdateCarBuild, {meet.CarMeetId, Build(car)});
    auto late = Join("Late");
    const auto seen = late.Ask(JoinRandomCarMeet, {"dealer_slipway", Language::English, Build()});
    EXPECT_EQ(seen.Members.at(1).CarBuild.CarDefinition, Find<CarDefinition>("skerrel"));
    EXPECT_THAT(*builds, SizeIs(1));
    Pass(std::chrono::seconds(1));
    OnlineGame::WaitFor([&] { return builds->size() == 2; });
    EXPECT_EQ(builds->at(1).CarBuild.CarDefinition, Find<CarDefinition>("skerrel"));
    EXPECT_FALSE(late.Ask(RejoinCarMeet, {"unknown", Build()}).Success);
    EXPECT_FALSE(late.Ask(JoinRandomCarMeet, {"brinehook", Language::English, Build()}).Success);
}

// Whoever sends nonsense gets nothing done, whoever sends too much is cut off, and nobody else notices.
TEST_F(Together, FoulPlayStaysWithoutEffect) {
    auto mio = Join("Mio"), foul = Join("Foul");
    const auto cruise = Drive(mio);
    Drive(foul);
    const auto uri = server->Uri();
    const auto send = [&](const std::vector<std::pair<std::string, std::string>>& events) {
        bool isCutOff = false, isConnected = false;
        SocketIoClient client({.url = uri, .headers = foul.Introduction()},
                              {[&] { isConnected = true; }, [&](auto) { isCutOff = true; }, [](const auto&) {}});
        client.Connect();
        OnlineGame::WaitFor([&] { return isConnected; });
        int answers = 0;
        for (const auto& [name, json] : events)
            client.Emit(name, {json, {}}, [&](const auto& answer) { answers += answer.has_value(); });
        OnlineGame::WaitFor([&] { return isCutOff || answers == int(events.size()); });
        return isCutOff;
    };
    EXPECT_FALSE(
        send({{"/online-cruise/join", "[]"},
              {"/online-cruise/join/random", "[[[[]]]]"},
              {"/online-cruise/join/random", R"([{"category":{},"carBuild":7,"protocolVersion":2}])"},
              {"/online-cruise/broadcast-chunk", R"([{"onlineCruiseId":")" + cruise.OnlineCruiseId.Id() + "\"}]"},
              {"/car-meet/update-car-build", R"([{"carMeetId":null}])"},
              {"/chat/join-channel", "[{\"channel\":\"" + std::string(5000, 'x') + "\"}]"},
              {"/no/such/thing", "[null]"}}));
    EXPECT_TRUE(send({{"/chat/join-channel", "[" + std::string(300, '[') + std::string(300, ']') + "]"}}));
    EXPECT_TRUE(send({{"/chat/join-channel", "[\"" + std::string(300'000, 'x') + "\"]"}}));
    EXPECT_TRUE(
        send(std::vector(2000, std::pair<std::string, std::string>("/chat/leave-channel", R"([{"channel":"a"}])"))));
    EXPECT_EQ(mio.Ask(GetPlayerMetadata, {mio.account}).Username, "Mio");
    EXPECT_EQ(mio.realtime->ConnectionState(), RealtimeConnectionState::Open);
}

}  // namespace
