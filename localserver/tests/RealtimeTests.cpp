// What players get of each other, and what those get who do not play fair.
#include "engine/net/PinnedKeys.h"
#include "gamedata/tests/TestDatabase.h"
#include "localserver/realtime/ChatRooms.h"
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

TEST_F(Together, WhoSignsOutEverywhereIsNowhere) {
    auto mio = Join("Mio");
    const auto gone = mio.realtime->OnDisconnected.Next();
    mio.Ask(Operations::LogoutAll());
    ServerGame::Finish(gone);
    EXPECT_TRUE(gone.IsDone());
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

    const auto own = tess.Follow(UserMessage, "lobby");
    for (int i = 0; i < 2; ++i) tess.Ask(SendMessage, {"lobby", "me", "m1"});  // the answer got lost
    EXPECT_THAT(*own, SizeIs(2));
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

// Families and parties share a machine: together they may say as much as eight.
TEST_F(Together, ManyOfOneMachineSayNoMoreThanEight) {
    auto mio = Join("Mio");
    mio.Ask(JoinChannel, {"lobby"});
    const auto heard = mio.Follow(UserMessage, "lobby");
    for (int i = 0; i < 10; ++i) {
        auto one = Join("One" + std::to_string(i));
        one.Ask(JoinChannel, {"lobby"});
        for (int line = 0; line < 7; ++line) one.Ask(SendMessage, {"lobby", "me"});
    }
    mio.Ask(JoinChannel, {"lobby"});
    EXPECT_THAT(*heard, SizeIs(8 * 6));
}

TEST_F(Together, WhileFewPlayTheyHearEachOtherInAllLanguages) {
    auto mio = Join("Mio"), ada = Join("Ada");
    EXPECT_EQ(mio.Ask(JoinChannel, {"global-English"}).UserCount, 1);
    EXPECT_EQ(ada.Ask(JoinChannel, {"global-Polish"}).UserCount, 2);
    const auto atMio = mio.Follow(UserMessage, "global-English"), atAda = ada.Follow(UserMessage, "global-Polish");
    const auto counts = mio.Follow(UserCountUpdated, "global-English");
    const auto say = [&](OnlineGame& game, const char* language, const char* text) {
        game.Ask(SendMessage, {language, text});
        mio.Ask(GetPlayerMetadata, {mio.account}), ada.Ask(GetPlayerMetadata, {ada.account});  // what came before
    };
    say(mio, "global-English", "hi");
    say(ada, "global-Polish", "hej");
    EXPECT_THAT(TextsIn(*atMio), ElementsAre("hi", "hej"));
    EXPECT_THAT(TextsIn(*atAda), ElementsAre("hi", "hej"));
    OnlineGame::WaitFor([&] { return !counts->empty() && counts->back().UserCount == 2; });

    // Each of these listens to eight languages, as if they were eight players.
    std::vector<OnlineGame> crowd;
    for (int i = 0; i < 7; ++i) {
        crowd.push_back(Join("Crowd" + std::to_string(i)));
        for (int language = 0; language < 8; ++language)
            crowd.back().Ask(JoinChannel, {"global-" + std::to_string(language)});
    }
    auto late = Join("Late");
    EXPECT_EQ(late.Ask(JoinChannel, {"global-Polish"}).UserCount, 2);
    say(late, "global-Polish", "to others who speak it");
    say(mio, "global-English", "still here?");
    ada.LoseConnection();
    ada.Ask(JoinChannel, {"global-Polish"});
    say(ada, "global-Polish", "still here");
    EXPECT_THAT(TextsIn(*atMio), ElementsAre("hi", "hej", "still here?", "still here"));
    EXPECT_THAT(TextsIn(*atAda), ElementsAre("hi", "hej", "to others who speak it", "still here?", "still here"));

    crowd.clear();
    OnlineGame::WaitFor([&] { return counts->back().UserCount == 3; });
    say(late, "global-Polish", "and me");
    EXPECT_EQ(atMio->back().Message, "and me");
}

TEST_F(Together, WhomManyReportIsSilentForAWhile) {
    server.reset();
    Service service(options);
    ChatRooms rooms(service);
    Guest rude("rude", "there");
    const std::string words = "you all drive like my aunt";
    const auto say = [&] { rooms.Say(rude, {"global-English", words}); };
    const auto report = [&](const char* account, const char* machine, const std::string& what) {
        return rooms.Report(Guest(account, machine), {rude.account, what});
    };
    rooms.Join(rude, "global-English");
    say();
    for (const char* machine : {"here", "boat", "mill"})
        EXPECT_FALSE(report("guest", machine, words));  // addresses cost little: who has driven a race counts
    for (const char* driver : {"mio", "tess", "juno"})
        service.progress.Of({driver}).ChangeNotes().HasFinishedRace = true;
    EXPECT_FALSE(report("mio", "here", words));
    EXPECT_FALSE(report("tess", "boat", words));
    EXPECT_FALSE(report("juno", "boat", words));  // accounts cost nothing
    EXPECT_FALSE(report("juno", "mill", "what was never said"));
    EXPECT_TRUE(report("juno", "mill", words));

    const auto isHeard = [&] {
        say();
        return !report("mio", "here", words) && !report("tess", "boat", words) && report("juno", "mill", words);
    };
    Pass(std::chrono::minutes(14));
    EXPECT_FALSE(isHeard());
    Pass(std::chrono::minutes(1));
    EXPECT_TRUE(isHeard());
}

// Nobody else hears what is said behind a code, and nobody tries them all.
TEST_F(Together, PrivateCruisesStayPrivate) {
    auto mio = Join("Mio"), spy = Join("Spy");
    const auto join = [&](OnlineGame& game, const std::string& code) {
        return game.Ask(JoinCruiseWithCode, {"brinehook", code, Build()});
    };
    const std::string id = join(mio, "FOG7").OnlineCruiseId;
    ASSERT_NE(id, "");
    EXPECT_EQ(mio.Ask(JoinChannel, {id}).UserCount, 1);
    EXPECT_EQ(spy.Ask(JoinChannel, {id}).UserCount, 0);
    int tried = 0;
    while (join(spy, fmt::format("A{:03}", tried)).ResultType == LobbyJoinResultType::Success) ++tried;
    EXPECT_LT(tried, 25);
}

TEST_F(Together, CruisesBringPlayersTogether) {
    auto mio = Join("Mio"), tess = Join("Tess"), juno = Join("Juno");
    const auto first = Drive(mio);
    const std::string id = first.OnlineCruiseId;
    EXPECT_EQ(first.ResultType, LobbyJoinResultType::Success);
    const auto joined = mio.Follow(CruiseMemberJoined, id);
    const auto left = mio.Follow(CruiseMemberLeft, id);
    EXPECT_NE(juno.Ask(JoinRandomCruise, {"vesperfell", Language::English, Build()}).OnlineCruiseId,
              first.OnlineCruiseId);
    const auto second = Drive(tess, Language::Polish);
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
    auto endless = Build();
    endless.Neons.PulseIntensity = std::numeric_limits<float>::infinity();
    refused(juno.Ask(JoinRandomCruise, {"brinehook", Language::English, endless}));
}

// Where somebody speaks one's language, else where anybody is.
TEST_F(Together, MeetsBeginWithOnesOwnLanguage) {
    std::vector<OnlineGame> games;
    const auto join = [&](Language language) {
        games.push_back(Join("Guest" + std::to_string(games.size())));
        return games.back().Ask(JoinRandomCarMeet, {"blackmarket", language, Build()}).CarMeetId.Id();
    };
    const auto first = join(Language::English);
    for (const auto language : {Language::German, Language::German, Language::Polish, Language::Korean})
        EXPECT_EQ(join(language), first);
    const auto second = join(Language::Korean);  // the first is full
    EXPECT_NE(second, first);
    EXPECT_EQ(join(Language::Polish), second);
    ServerGame::Wait(games[4].realtime->SendNoAck(LeaveCarMeet, {first}));
    games[4].Ask(JoinChannel, {"x"});           // the server has read what came before
    EXPECT_EQ(join(Language::Korean), second);  // though more are in the first
    EXPECT_EQ(join(Language::Russian), first);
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
    // Whoever is left alone waits for a moment: the other one may come back.
    late.LoseConnection();
    const auto isAlone = games[16].Follow(CruiseMemberLeft, cruises[16]);
    Pass(std::chrono::seconds(10));
    EXPECT_EQ(late.Ask(RejoinCruise, {cruises[16], Build()}).ResultType, LobbyJoinResultType::Success);
    Pass(std::chrono::seconds(30));
    ServerGame::Wait(late.realtime->SendNoAck(LeaveCruise, {cruises[16]}));
    OnlineGame::WaitFor([&] { return isAlone->size() == 1; });
    EXPECT_THAT(*moved, IsEmpty());
    OnlineGame::WaitFor([&] {
        Pass(std::chrono::milliseconds(10));
        return moved->size() == 1;
    });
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

// The others would have to load each of them.
TEST_F(Together, NobodyShowsCarsWithoutEnd) {
    auto mio = Join("Mio"), foul = Join("Foul"), other = Join("Other");
    const auto shown = mio.Follow(CruiseMemberJoined, Drive(mio).OnlineCruiseId);
    const auto build = OnlineGame::WordyCar();
    // Who is refused loses the connection: games join again when they come back.
    const auto isLetIn = [](OnlineGame& game, const auto& call, const auto& request) {
        OnlineGame::WaitFor([&] { return game.realtime->ConnectionState() == RealtimeConnectionState::Open; });
        const auto answer = game.realtime->Send(call, request);
        ServerGame::Finish(answer);
        answer.MarkObserved();
        return !answer.HasFailed();
    };
    const auto comes = [&](OnlineGame& game) {
        return isLetIn(game, JoinRandomCruise, RandomCruise{"brinehook", Language::English, build});
    };
    std::size_t times = 0;
    while (times < 100 && comes(foul)) ++times;
    EXPECT_EQ(times, 3'000'000 / 95'000);
    EXPECT_THAT(*shown, SizeIs(times));
    EXPECT_FALSE(comes(foul) || comes(other)) << "the machine is the same";
    EXPECT_FALSE(isLetIn(foul, JoinRandomCarMeet, RandomCarMeet{"blackmarket", Language::English, build}));
    Pass(std::chrono::seconds(1));
    EXPECT_TRUE(comes(foul));
}

TEST_F(Together, WhoLooksThroughCarsKeepsNobodyOut) {
    std::vector<std::pair<OnlineGame, Uuid>> guests;
    for (const char* name : {"Mio", "Tess", "Saffi"}) {
        auto game = Join(name);
        const auto meet = game.Ask(JoinRandomCarMeet, {"dealer_slipway", Language::English, Build()});
        guests.emplace_back(std::move(game), meet.CarMeetId);
    }
    auto build = OnlineGame::WordyCar();
    for (int second = 0; second < 30; ++second) {
        Pass(std::chrono::seconds(1));
        build.DecalLayers.front().Mirror = second % 2;
        for (auto& [game, meet] : guests) game.Ask(UpdateCarBuild, {meet, build});
    }
    auto late = Join("Late");
    EXPECT_EQ(Drive(late).ResultType, LobbyJoinResultType::Success);
}

// Whoever sends nonsense gets nothing done, whoever sends too much is cut off, and nobody else notices.
TEST_F(Together, FoulPlayStaysWithoutEffect) {
    auto mio = Join("Mio"), foul = Join("Foul");
    const auto cruise = Drive(mio);
    foul.realtime->Dispose();
    const auto uri = server->Uri();
    const auto send = [&](const std::vector<std::pair<std::string, std::string>>& events) {
        bool isCutOff = false, isConnected = false;
        SocketIoClient client({.url = uri, .headers = foul.Introduction()},
                              {[&] { isConnected = true; }, [&](auto) { isCutOff = true; }, [](const auto&) {},
                               [&] { isCutOff = true; }});
        client.Connect();
        OnlineGame::WaitFor([&] { return isConnected || isCutOff; });
        if (!isConnected) return true;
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
        send(std::vector(5000, std::pair<std::string, std::string>("/chat/leave-channel", R"([{"channel":"a"}])"))));
    const auto comesBack = [&] { return !send({{"/chat/leave-channel", R"([{"channel":"a"}])"}}); };
    EXPECT_FALSE(comesBack()) << "that renews nothing";
    Pass(std::chrono::seconds(9));
    EXPECT_FALSE(comesBack()) << "it would be cut off again in the next cruise";
    Pass(std::chrono::seconds(2));
    EXPECT_TRUE(comesBack());
    EXPECT_EQ(mio.Ask(GetPlayerMetadata, {mio.account}).Username, "Mio");
    EXPECT_EQ(mio.realtime->ConnectionState(), RealtimeConnectionState::Open);
}

}  // namespace
