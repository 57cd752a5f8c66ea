// The realtime connection against a server that keeps to the protocol, or does not.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "backend/realtime/SocketIoRealtimeGameServerTransport.h"
#include "engine/frame/App.h"
#include "engine/tests/TestServer.h"
#include "engine/tests/TestWebSocketServer.h"
#include "gamedata/tests/TestDatabase.h"

using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;
using State = RealtimeConnectionState;

namespace {

struct Word {
    std::string Text;
    bool IsLoud = false;
    FIELDS(Word, Text, IsLoud)
};
constexpr RealtimeCall<Word, Word> Ask{"/ask"};
constexpr RealtimeCall<RealtimeNothing> Nod{"/nod"};
constexpr RealtimeNotice<Word> Heard{"/heard/{}"};

class RealtimeConnection : public testing::Test {
protected:
    RealtimeConnection() { App::Reset(); }
    ~RealtimeConnection() override {
        if (transport) transport->Dispose();
        transport.reset();
        App::Reset();
    }
    void Connect() {
        transport = MakeOwned<SocketIoRealtimeGameServerTransport>(server.Url() + "/", "token", "session");
        transport->OnConnected.Add([this] { events.push_back("connected"); });
        transport->OnDisconnected.Add([this] { events.push_back("disconnected"); });
        WaitFor([this] { return transport->ConnectionState() == State::Open; });
        server.Frames();
    }
    static void WaitFor(const std::function<bool()>& isMet) {
        for (int frames = 0; !isMet(); ++frames) {
            if (frames == 20'000) throw std::runtime_error("What the test waits for does not come");
            App::Pump(1, 0.1);
            std::this_thread::sleep_for(std::chrono::microseconds(500));
        }
    }
    std::vector<std::string> FramesWhen(std::size_t count) {
        std::vector<std::string> frames;
        WaitFor([&] {
            for (auto& frame : server.Frames()) frames.push_back(std::move(frame));
            return frames.size() >= count;
        });
        return frames;
    }

    std::string greeting = R"(40{"sid":"b"})";
    TestWebSocketServer server{[this](const std::string& frame) { return frame == "40" ? greeting : ""; }};
    RealtimeTransportRef transport;
    std::vector<std::string> events;
    LogLines log;
};

TEST_F(RealtimeConnection, SaysWhatTheProtocolAsksFor) {
    Connect();
    EXPECT_THAT(server.Request(), HasSubstr("GET /socket.io/?EIO=4&transport=websocket HTTP/1.1\r\n"));
    EXPECT_THAT(server.Request(), HasSubstr("authorization: Bearer token\r\n"));
    EXPECT_THAT(server.Request(), HasSubstr("QVR-Active-Session-Id: session\r\n"));

    const auto answer = transport->Send(Ask, {"a \"b\""});
    transport->SendNoAck(Nod, {}).Forget();
    transport->SendBytes(Ask, {'x', 'y'}, {"c"}).Forget();
    transport->SendBytes(Nod, {}, {}).Forget();
    EXPECT_THAT(FramesWhen(6), ElementsAre(R"(421["/ask",{"text":"a \"b\"","isLoud":false}])", R"(42["/nod",[]])",
                                           R"(451-["/ask",{"_placeholder":true,"num":0},{"text":"c","isLoud":false}])",
                                           "<xy>", R"(451-["/nod",{"_placeholder":true,"num":0}])", "<>"));
    server.Send(R"(431[{"text":"d","isLoud":true}])");
    WaitFor([&] { return answer.IsDone(); });
    EXPECT_TRUE(answer.Result().IsLoud);
    server.Send("2");
    EXPECT_THAT(FramesWhen(1), ElementsAre("3"));
}

TEST_F(RealtimeConnection, TellsEverybodyWhoListens) {
    Connect();
    std::vector<std::string> heard;
    const auto listen = [&](std::string who) {
        return transport->Subscribe(Heard, "a", [&heard, who](const Word& word) { heard.push_back(who + word.Text); });
    };
    auto first = listen("1");
    const auto second = listen("2");
    const auto withBytes = transport->Subscribe(Heard, "b", [&](const SocketIoBytes& bytes, const Word& word) {
        heard.push_back(word.Text + std::string(bytes.begin(), bytes.end()));
    });
    const auto answering =
        transport->Subscribe(Heard, "c", [](const Word& word) { return Finished(word.Text.size() > 1); });

    server.Send(R"(42["/heard/a",{"text":"x"}])");
    server.Send(R"(42["/heard/a",{"text":[]}])");  // lost to both
    server.Send(R"(42["/heard/a"])");
    server.Send(R"(451-["/heard/b",{"_placeholder":true,"num":0},{"text":"y"}])");
    server.Send("z", true);
    WaitFor([&] { return heard.size() == 3; });
    first.End();
    server.Send(R"(42["/heard/a",{"text":"x"}])");
    server.Send(R"(427["/heard/c",{"text":"ab"}])");
    EXPECT_THAT(FramesWhen(1), ElementsAre("437[true]"));
    EXPECT_THAT(heard, ElementsAre("1x", "2x", "yz", "2x"));
}

TEST_F(RealtimeConnection, ComesBackAfterEveryBreak) {
    Connect();
    const auto lost = [](Task<Word> task, std::vector<std::string>& events) -> Task<> {
        co_await task.Ended();
        task.MarkObserved();
        events.push_back(task.HasFailed() ? "failed" : "answered");
    };
    lost(transport->Send(Ask, {"a"}), events).Forget();
    FramesWhen(1);
    server.Drop();
    WaitFor([&] { return events.size() == 4; });
    EXPECT_THAT(events, ElementsAre("connected", "failed", "disconnected", "connected"));

    events.clear();
    server.Send("what?");
    WaitFor([&] { return events.size() == 2; });

    events.clear();
    App::SetPaused(true);
    WaitFor([&] { return events.size() == 1; });
    EXPECT_EQ(transport->ConnectionState(), State::Closed);
    App::SetPaused(false);
    WaitFor([&] { return events.size() == 2; });
    EXPECT_THAT(events, ElementsAre("disconnected", "connected"));

    transport->Dispose();
    EXPECT_EQ(transport->ConnectionState(), State::Closed);
    const auto tooLate = transport->SendNoAck(Nod, {});
    EXPECT_TRUE(tooLate.HasFailed());
    tooLate.MarkObserved();
}

TEST_F(RealtimeConnection, WaitsLongerEachTimeTheServerSendsItAway) {
    greeting = "41";
    transport = MakeOwned<SocketIoRealtimeGameServerTransport>(server.Url(), "token", "session");
    const auto delays = [this] {
        std::vector<int> delays;
        for (const auto& line : log.lines)
            if (const auto at = line.find("reconnect in "); at != line.npos)
                delays.push_back(std::stoi(line.substr(at + 13)));
        return delays;
    };
    WaitFor([&] { return delays().size() == 7; });
    EXPECT_THAT(delays(), ElementsAre(2000, 4000, 8000, 16000, 32000, 60000, 60000));
    App::SetPaused(true);
    for (int i = 0; i < 700; ++i) App::Pump(1, 0.1), std::this_thread::sleep_for(std::chrono::microseconds(500));
    EXPECT_EQ(delays().size(), 7u) << "a game that nobody sees stays away";
}

TEST_F(RealtimeConnection, TakesTheProxyThatCallsTake) {
    TestServer proxy([](const auto&) { return TestServer::Reply{502}; });
    setenv("https_proxy", proxy.Url().c_str(), 1);
    const auto wayTo = [&](const char* server) {
        const auto before = proxy.Requests().size();
        transport = MakeOwned<SocketIoRealtimeGameServerTransport>(server, "token", "session");
        WaitFor([&] { return proxy.Requests().size() > before; });
        return proxy.Requests()[before].method + " " + proxy.Requests()[before].path;
    };
    EXPECT_EQ(wayTo("https://duskline.example:7700"), "CONNECT duskline.example:7700");
    EXPECT_EQ(wayTo("https://play.example"), "CONNECT play.example:443");
    unsetenv("https_proxy");
}

TEST(RealtimeTransport, KeepsTheLoginFromThoseWhoListen) {
    App::Reset();
    for (const auto* address : {"http://192.0.2.7:7700", "http://duskline.example", "nonsense://"})
        EXPECT_THROW(MakeOwned<SocketIoRealtimeGameServerTransport>(address, "token", "session"),
                     std::invalid_argument);
}

TEST(RealtimeTransport, SendsOnlyWhenItCan) {
    App::Reset();
    using Utility = RealtimeConnectionStateUtility;
    EXPECT_EQ(Utility::GetLowestState(State::Open, State::Open, State::Connecting), State::Connecting);
    EXPECT_EQ(Utility::GetLowestState(State::Connecting, State::Broken), State::Broken);

    LogLines log;
    const RealtimeTransportRef disabled = MakeOwned<DisabledGameServerTransport>();
    auto state = State::Disabled;
    const auto send = [&] { return Utility::TrySendSafeAndSlow(disabled, [&] { return state; }, Nod, {}); };
    EXPECT_TRUE(send().IsDone());
    state = State::Connecting;
    const auto dropped = send();
    App::Pump(3);
    EXPECT_FALSE(dropped.IsDone());
    state = State::Broken;
    App::Pump();
    EXPECT_TRUE(dropped.IsDone());
    EXPECT_THAT(log.lines,
                ElementsAre("Attempting to send realtime message while realtime is disabled - ignoring",
                            "Attempting to send realtime message while realtime is not open - message was not sent"));
    state = State::Open;
    const auto failed = send();  // there is nothing to send with
    EXPECT_FALSE(failed.IsDone());
    App::Pump();
    EXPECT_TRUE(failed.HasFailed());
    failed.MarkObserved();
}

}  // namespace
