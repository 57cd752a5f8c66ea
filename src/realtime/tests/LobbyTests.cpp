// Cruises, meets and their chats, whatever the server says and when.
#include "gamedata/tests/TestDatabase.h"
#include "realtime/ChatEntries.h"
#include "realtime/RealtimeDataUpdatesClient.h"
#include "realtime/tests/FakeRealtime.h"

using testing::ElementsAre, testing::IsEmpty;
using State = RealtimeConnectionState;

namespace {

// Drives cruises, car meets and chat channels through a scripted server and checks both what they
// send and what they tell their listeners. A test lets a client join, answers or interrupts it by
// hand, then compares the paths asked for and the recorded events. Both lists are emptied by being
// read, so each check covers just what happened since the one before. Players become visible once
// their name is known, which is why reading the events first answers the open questions for names.
class Lobbies : public testing::Test, protected TestDatabase, protected FakeSession {
protected:
    // The comma resets the app before the database is built, so nothing of an earlier test reaches
    // it.
    Lobbies()
        : TestDatabase((App::Reset(), R"({
        "LiveryData": { "l": { "MaxLiveryComplexity": 10 } },
        "CarDefinition": { "kei": {}, "van": {} }
    })")) {}
    // Runs before the bases go, so the app is reset while the session and the database still
    // exist.
    ~Lobbies() override { App::Reset(); }

    static std::string Member(const std::string& who, const std::string& connection, const std::string& car = "kei") {
        return fmt::format(R"({{"accountId":"{}","connectionId":"{}","carBuild":{{"carDefinitionId":"{}"}}}})", who,
                           connection, car);
    }
    // Writes what listeners hear into one list, so the order between joins, leaves, results and
    // chat lines can be checked too. The result is written as the number of its enum value, for
    // example "result 1" for a success.
    void Follow(auto& lobby) {
        lobby.OnPlayerJoined.Add([this](const auto& player) { events.push_back("+" + player->Player.Username); });
        lobby.OnPlayerLeft.Add([this](const auto& player) { events.push_back("-" + player->Player.Username); });
        lobby.OnChatEntryGenerated.Add([this](ChatChannelScope, const ChatEntryRef& entry) {
            if (const auto* joined = dynamic_cast<const LobbyJoinResultTypeMessage*>(entry.get()))
                events.push_back("result " + std::to_string(int(joined->ResultType)));
            if (const auto* message = dynamic_cast<const ChatMessage*>(entry.get()))
                events.push_back(message->Sender.Username + ": " + message->Message);
        });
    }
    std::vector<std::string> Events() {
        realtime->TellNames();
        return std::exchange(events, {});
    }
    Owned<OnlineCruiseLobby> Cruise(LobbyConnectionParams params = ConnectToRandomLobby{"harbour"}) {
        // The listeners are added after the call returns, which loses nothing here because the
        // test has yet to answer the join.
        auto lobby = OnlineCruiseClient(clients).JoinCruise("Harbour", std::move(params), {});
        Follow(*lobby);
        return lobby;
    }
    static std::string Joined(const std::string& id, const std::string& members = "") {
        return fmt::format(R"({{"resultType":"Success","onlineCruiseId":"{}","members":[{}]}})", id, members);
    }

    std::vector<std::string> events;
    LogLines log;
};

TEST_F(Lobbies, NewsOfTheServerChangeNothingYet) {
    auto news = MakeOwned<RealtimeDataUpdatesClient>(realtime);
    EXPECT_EQ(news->ConnectionState(), State::Disabled);
    realtime->Hear("/realtime-data-updates/mailbox-updated", R"({ "mailboxStats": {} })");
    realtime->Open();
    // With the client gone, the next message must find no listener, whatever its form.
    news.reset();
    realtime->Hear("/realtime-data-updates/mailbox-updated", "[]");
    EXPECT_THAT(realtime->Paths(), IsEmpty());
}

TEST_F(Lobbies, ACruiseFollowsItsMembersThroughBreaks) {
    const auto cruise = Cruise();
    EXPECT_THAT(realtime->Paths(), ElementsAre("/online-cruise/join/random"));
    // The answer lists the local player too, yet only Tess is reported as joined.
    realtime->Answer("/online-cruise/join/random", Joined("c1", Member("me", "1") + "," + Member("Tess", "2")));
    realtime->Hear("/online-cruise/c1/member-joined", Member("Juno", "3"));
    realtime->Hear("/online-cruise/c1/member-joined", Member("Juno", "3"));  // while the name is asked for
    realtime->Hear("/online-cruise/c1/member-joined", Member("Shy", "4"));
    // Shy leaves before the name is known and so never shows up, neither as joined nor as left.
    realtime->Hear("/online-cruise/c1/member-left", Member("Shy", "4"));
    EXPECT_THAT(Events(), ElementsAre("result 1", "+Tess", "+Juno"));
    EXPECT_THAT(realtime->Paths(), ElementsAre("/chat/join-channel"));
    realtime->Answer("/chat/join-channel", R"({"userCount":3})");
    EXPECT_EQ(cruise->GetChatUserCount(), 3);
    EXPECT_EQ(cruise->ConnectionState(), State::Open);
    // Kept beyond Tess's stay, to see that whoever still holds the driver learns of the end of the
    // connection.
    const auto driver = cruise->Players()[0]->CarDriver;

    realtime->Break();
    realtime->Open();
    EXPECT_EQ(cruise->ConnectionState(), State::Connecting);
    // After a break the cruise asks for the lobby it was in, not for a random one, and the chat
    // channel is joined again without waiting for that answer.
    EXPECT_THAT(realtime->Paths(), ElementsAre("/online-cruise/join", "/chat/join-channel"));
    realtime->Answer("/online-cruise/join", Joined("c1", Member("Juno", "3")));
    // Members are not matched across a break: Juno has the same connection as before, but still
    // leaves and joins anew.
    EXPECT_THAT(Events(), ElementsAre("result 1", "-Tess", "-Juno", "+Juno"));
    EXPECT_FALSE(driver->Connected);

    // Now another one.
    realtime->Break();
    // Written while the line is broken, so it has to wait for a channel; by then that is the one
    // of another cruise.
    const auto said = cruise->SendChatMessage("who is there?");
    realtime->Open();
    // A refused return is not reported as a result. The cruise falls back to a random lobby, and
    // listeners hear just the success there.
    realtime->Answer("/online-cruise/join", R"({"resultType":"FailedLobbyFull"})");
    realtime->Answer("/online-cruise/join/random", Joined("c2"));
    EXPECT_THAT(Events(), ElementsAre("result 1", "-Juno"));
    EXPECT_THAT(realtime->Paths(),
                ElementsAre("/online-cruise/join", "/chat/join-channel", "/online-cruise/join/random",
                            "/chat/leave-channel", "/chat/join-channel"));
    // Two channel questions are open, first for c1 and then for c2, and the oldest is answered
    // first. The question from before the second break has already failed and does not count.
    for (int i = 0; i < 2; ++i) realtime->Answer("/chat/join-channel", R"({"userCount":1})");
    App::Pump(3);
    // The waiting message follows the player into the new cruise's channel instead of going to the
    // one it was written in.
    EXPECT_THAT(realtime->sent.back().json, testing::HasSubstr("\"channel\":\"c2\""));
    realtime->Answer("/chat/send-message", "null");
    EXPECT_TRUE(said.Result());
}

TEST_F(Lobbies, ACruiseSaysWhenItCannotBeJoined) {
    // A full lobby, a success without the id of a cruise and an answer without a result all leave
    // the cruise broken. The latter two are reported as result 0, so a success counts only
    // together with an id.
    for (const auto* answer : {R"({"resultType":"FailedLobbyFull"})", R"({"resultType":"Success"})", "{}"}) {
        const auto cruise = Cruise(ConnectWithLobbyCode{"harbour", "CREW"});
        EXPECT_THAT(realtime->Paths(), ElementsAre("/online-cruise/join/code"));
        realtime->Answer("/online-cruise/join/code", answer);
        EXPECT_EQ(cruise->ConnectionState(), State::Broken);
        // Without a channel the count is 1, not 0.
        EXPECT_EQ(cruise->GetChatUserCount(), 1);
    }
    EXPECT_THAT(Events(), ElementsAre("result 2", "result 0", "result 0"));
    // Reading the events has run some frames by now, so this also shows that a first join that
    // failed is not tried again by itself.
    EXPECT_THAT(realtime->Paths(), IsEmpty());
}

TEST_F(Lobbies, AClosingCruiseIsLeftForAnother) {
    auto cruise = Cruise();
    realtime->Answer("/online-cruise/join/random", Joined("c1", Member("Tess", "2")));
    Events();
    realtime->Paths();
    realtime->Hear("/online-cruise/c1/reconnect-required", "{}");
    // The repetition must not start a second move: each path below appears once.
    realtime->Hear("/online-cruise/c1/reconnect-required", "{}");
    // The old chat channel and cruise are left before the next one is asked for.
    EXPECT_THAT(realtime->Paths(),
                ElementsAre("/chat/leave-channel", "/online-cruise/leave", "/online-cruise/join/random"));
    EXPECT_THAT(Events(), ElementsAre("-Tess"));

    cruise.reset();  // while it is being joined
    // The answer finds nobody who wants the place, but the server has given it away, so it must be
    // handed back. No listener hears of the members.
    realtime->Answer("/online-cruise/join/random", Joined("c2", Member("Tess", "2")));
    EXPECT_THAT(realtime->Paths(), ElementsAre("/online-cruise/leave"));
    EXPECT_THAT(Events(), IsEmpty());
}

TEST_F(Lobbies, ChunksGoToWhoeverIsThere) {
    const auto cruise = Cruise();
    realtime->Answer("/online-cruise/join/random", Joined("c1"));
    realtime->Paths();
    StreamedRecordingChunk chunk;
    // The range and the number of inputs have to agree: 264 - 240 = 24 frames.
    chunk.StartFrameIndex = FrameIndex(240);
    chunk.EndFrameIndex = FrameIndex(264);
    chunk.FrameInputs.resize(24);
    const auto broadcast = [&] {
        const auto sending = cruise->BroadcastChunk(chunk);
        while (!sending.IsDone()) App::Pump();
    };
    broadcast();
    // Alone in the cruise, the sending finishes without anything going out.
    EXPECT_THAT(realtime->Paths(), IsEmpty());
    realtime->Hear("/online-cruise/c1/member-joined", Member("Tess", "2"));
    Events();
    broadcast();
    // An assertion, because the bytes of this last message are played back below.
    ASSERT_THAT(realtime->Paths(), ElementsAre("/online-cruise/broadcast-chunk"));

    int received = 0;
    // The end frame serves as the sign of arrival, as 264 differs from the initial 0.
    cruise->Players()[0]->ChunkReceived.Add(
        [&](const StreamedRecordingChunk& came) { received = came.EndFrameIndex.Index; });
    const auto bytes = realtime->sent.back().bytes;
    // Three bytes that are no chunk, then a chunk from someone who is no member: neither may keep
    // Tess's own chunk from arriving.
    realtime->Hear("/online-cruise/c1/chunk", Member("Tess", "2"), {1, 2, 3});
    realtime->Hear("/online-cruise/c1/chunk", Member("Nobody", "9"), bytes);
    realtime->Hear("/online-cruise/c1/chunk", Member("Tess", "2"), bytes);
    // Reading a chunk takes real time and not just frames, so each round also sleeps. The 10,000
    // rounds of 100 microseconds bound the wait to about a second of sleep.
    for (int i = 0; received == 0 && i < 10'000; ++i) {
        App::Pump();
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    EXPECT_EQ(received, 264);
}

TEST_F(Lobbies, AMeetKeepsItsMembersAndShowsTheirCars) {
    const auto van = [] {
        CarBuild build;
        build.CarDefinition = GameDatabase::Lookup<CarDefinition>("van");
        return build;
    };
    const auto meet = CarMeetClient(clients).JoinCarMeet("Market", "blackmarket", {});
    Follow(*meet);
    EXPECT_TRUE(meet->UpdateCarBuild(van()).IsDone());  // travels with the next attempt
    realtime->Answer("/car-meet/join/random", R"({"success":false})");
    EXPECT_FALSE(meet->HasCarMeetId());
    EXPECT_EQ(meet->ConnectionState(), State::Broken);
    realtime->Break();
    realtime->Open();
    // The car chosen before the failed attempt is part of the next join, so no separate update is
    // needed for it.
    EXPECT_THAT(realtime->sent.back().json, testing::HasSubstr("\"carDefinitionId\":\"van\""));
    realtime->Answer("/car-meet/join/random",
                     R"({"success":true,"carMeetId":"m1","members":[)" + Member("Tess", "2") + "]}");
    EXPECT_THAT(Events(), ElementsAre("+Tess"));
    const auto tess = meet->Players()[0];
    tess->OnBuildChange.Add([this] { events.push_back("new car"); });
    // Tess is known with the same car already, so this yields neither a join nor a change.
    realtime->Hear("/car-meet/m1/member-joined", Member("Tess", "2"));
    realtime->Hear("/car-meet/m1/car-build-update", Member("Tess", "2", "van"));
    // An update from a stranger counts as joining. The second one arrives before the name and
    // replaces the car, so Juno appears once and with the van.
    realtime->Hear("/car-meet/m1/car-build-update", Member("Juno", "3"));
    realtime->Hear("/car-meet/m1/car-build-update", Member("Juno", "3", "van"));  // while the name is asked for
    EXPECT_THAT(Events(), ElementsAre("new car", "+Juno"));
    EXPECT_EQ(meet->Players()[1]->CarBuild.CarDefinition, van().CarDefinition);

    realtime->Paths();
    // The same car as the one sent with the join, so there is nothing to tell the server.
    meet->UpdateCarBuild(van()).Forget();
    App::Pump(2);
    EXPECT_THAT(realtime->Paths(), IsEmpty());
    realtime->Break();
    meet->UpdateCarBuild({}).Forget();  // waits for the connection
    realtime->Open();
    realtime->Answer("/car-meet/join",
                     R"({"success":true,"carMeetId":"m1","members":[)" + Member("Tess", "2", "van") + "]}");
    App::Pump(2);
    // Unlike a cruise, a meet matches its members after a break: Juno is missing from the answer
    // and leaves, while Tess stays the same object. Her van was known before, so no change is
    // reported either.
    EXPECT_THAT(Events(), ElementsAre("-Juno"));
    EXPECT_EQ(meet->Players()[0], tess);
    // The car changed during the break goes out once the meet has been joined again.
    EXPECT_EQ(realtime->sent.back().path, "/car-meet/update-car-build");
}

TEST_F(Lobbies, AMeetSeesTheCarThatChangedOnTheWay) {
    const auto meet = CarMeetClient(clients).JoinCarMeet("Market", "blackmarket", {});
    CarBuild van;
    van.CarDefinition = GameDatabase::Lookup<CarDefinition>("van");
    // The join is already on its way with the old car, so the new one must follow as an update
    // after the answer. That answer has no member list, which is accepted.
    meet->UpdateCarBuild(van).Forget();
    realtime->Answer("/car-meet/join/random", R"({"success":true,"carMeetId":"m1"})");
    App::Pump(2);
    EXPECT_EQ(realtime->sent.back().path, "/car-meet/update-car-build");
    EXPECT_THAT(realtime->sent.back().json, testing::HasSubstr("\"carDefinitionId\":\"van\""));
}

TEST_F(Lobbies, TheChatTellsWhoSaysWhat) {
    const auto channel = clients.chat->JoinChannel("harbour", "Harbour", ChatChannelScope::Local);
    std::vector<ChatEntryRef> entries;
    channel->OnChatEntryGenerated.Add([&](ChatChannelScope, const ChatEntryRef& entry) { entries.push_back(entry); });
    realtime->Answer("/chat/join-channel", R"({"userCount":5})");
    EXPECT_EQ(channel->GetChatUserCount(), 5);
    const std::string stream = "/chat/message-stream/harbour/";
    // The type is put in as raw JSON, so callers pass either a quoted name or a bare number. The
    // returned pointer lives as long as the list of entries holds it.
    const auto system = [&](const std::string& type, const std::string& context) {
        realtime->Hear(stream + "system", "{\"type\":" + type + ",\"context\":\"" + context + "\"}");
        realtime->TellNames();
        return entries.back().get();
    };
    const auto rest = [&](const std::string& context) {
        // Casting to a reference throws on an entry of another kind, so a wrong type fails the
        // test.
        return dynamic_cast<SendErrorBannedMessage&>(*system("\"SendErrorBanned\"", context)).RemainingBanTime;
    };
    EXPECT_EQ(rest("90"), std::chrono::seconds(90));
    // A time that is no number becomes zero, and a huge one is held at 1,000,000,000 seconds
    // instead of overflowing the duration.
    EXPECT_EQ(rest("soon"), TimeSpan::zero());
    EXPECT_EQ(rest("1e300"), std::chrono::seconds(1'000'000'000));
    EXPECT_EQ(dynamic_cast<UserContextSystemMessage&>(*system("\"UserLeft\"", "Tess")).User.Username, "Tess");
    EXPECT_TRUE(dynamic_cast<SendErrorSystemMessage*>(system("\"SendErrorRateLimited\"", "")));
    // A type nobody knows still yields an entry instead of being dropped.
    EXPECT_TRUE(dynamic_cast<FallbackSystemMessage*>(system("77", "")));

    entries.clear();
    // One more than the 256 latest messages that a ban can still reach, so message 0 keeps its
    // state and message 1 is the oldest to be deleted.
    for (int i = 0; i < 257; ++i) realtime->Hear(stream + "user", R"({"accountId":"Tess","message":"hi"})");
    realtime->TellNames();
    realtime->Hear("/chat/account-ban", R"({"accountId":"Tess"})");
    ASSERT_EQ(entries.size(), 257u);
    const auto stateOf = [&](int i) { return dynamic_cast<ChatMessage&>(*entries[i]).DisplayState(); };
    EXPECT_EQ(stateOf(0), ChatMessageDisplayState::Normal);  // forgotten by then
    EXPECT_EQ(stateOf(1), ChatMessageDisplayState::Deleted);

    realtime->Paths();
    realtime->Break();
    channel->SendChatMessage("still there?").Forget();
    realtime->Open();
    realtime->Answer("/chat/join-channel", R"({"userCount":5})");
    App::Pump(2);
    // The message waits until the channel has been joined again and is then sent once.
    EXPECT_THAT(realtime->Paths(), ElementsAre("/chat/join-channel", "/chat/send-message"));
}

TEST_F(Lobbies, WhoWritesLearnsWhatGotLost) {
    const auto channel = clients.chat->JoinChannel("harbour", "Harbour", ChatChannelScope::Local);
    int told = 0;
    channel->OnChatEntryGenerated.Add([&](ChatChannelScope, const ChatEntryRef& entry) {
        if (dynamic_cast<SendErrorSystemMessage*>(entry.get())) ++told;
    });
    const auto open = [&] {
        // The connection starts open, so the first call merely answers the join; later ones also
        // end a break.
        if (realtime->state != State::Open) realtime->Open();
        realtime->Answer("/chat/join-channel", R"({"userCount":5})");
        App::Pump(2);
    };
    open();
    const auto unanswered = channel->SendChatMessage("hello?");
    App::Pump(2);
    const auto json = realtime->sent.back().json;
    realtime->Break();
    // A message sent but not answered fails with the connection, and the writer is told.
    EXPECT_FALSE(unanswered.Result());
    EXPECT_EQ(told, 1);

    const auto early = channel->SendChatMessage("anybody?");
    // Enough frames for a message without a connection to give up by itself.
    App::Pump(620);
    EXPECT_FALSE(early.Result()) << "nobody waits for ever";
    EXPECT_EQ(told, 2);

    open();
    const auto refused = channel->SendChatMessage("hello?");
    App::Pump(2);
    // The first "hello?" may have reached the server before the break, so the same text goes out
    // in identical form and can be recognised as a repetition.
    EXPECT_EQ(realtime->sent.back().json, json) << "the server knows it again";
    // The refusal comes as a system message ahead of the plain answer. It turns the result into a
    // failure and is itself the one notice, so the writer is not told twice.
    realtime->Hear("/chat/message-stream/harbour/system", R"({"type":"SendErrorRateLimited","context":""})");
    realtime->Answer("/chat/send-message", "null");
    EXPECT_FALSE(refused.Result());
    EXPECT_EQ(told, 3);
    const auto there = channel->SendChatMessage("hello?");
    App::Pump(2);
    // The earlier message has been answered, if only with a refusal, so the same text now counts
    // as a new one.
    EXPECT_NE(realtime->sent.back().json, json);
    realtime->Answer("/chat/send-message", "null");
    EXPECT_TRUE(there.Result());
    EXPECT_EQ(told, 3);
}

TEST_F(Lobbies, NamesAreAskedForOnce) {
    auto& names = *clients.playerMetadata;
    const auto first = names.Get("me"), second = names.Get("me"), other = names.Get("Tess");
    realtime->TellNames();
    // One question for "me" and one for "Tess": the second request for "me" shares the first.
    EXPECT_EQ(realtime->sent.size(), 2u);
    EXPECT_TRUE(first.Result().LocalPlayer && second.Result().LocalPlayer);
    EXPECT_FALSE(other.Result().LocalPlayer);
    // Set directly, so no client hears of a break; the request for a name just waits until
    // disposal cancels it.
    realtime->state = State::Broken;
    const auto late = names.Get("Juno");
    App::Pump(5);
    names.Dispose();
    EXPECT_TRUE(late.WasCancelled());
    late.MarkObserved();

    realtime->state = State::Disabled;
    const auto unknown = names.Get("Nobody");
    App::Pump(2);
    EXPECT_EQ(unknown.Result().Username, "Unknown");
    const auto cruise = Cruise();
    cruise->SendChatMessage("hello?").Forget();
    App::Pump(2);
    // Still the two questions from the beginning: a disabled connection is not asked for names,
    // cruises or chat.
    EXPECT_EQ(realtime->sent.size(), 2u);
}

}  // namespace
