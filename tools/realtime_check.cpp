// The game's realtime connection at any Socket.IO server; tools/realtime brings one. Prints what happens until it is
// told to stop.
#include <fmt/ranges.h>

#include <cstdio>
#include <thread>

#include "SetUp.h"
#include "backend/realtime/SocketIoRealtimeGameServerTransport.h"
#include "engine/core/Log.h"
#include "engine/frame/App.h"

struct Word {
    std::string Text;
    FIELDS(Word, Text)
};
constexpr RealtimeCall<Word, Word> Echo{"/echo"};
constexpr RealtimeCall<Word> Bytes{"/bytes"};
constexpr RealtimeNotice<Word> BytesBack{"/bytes-back"}, Question{"/question"};
constexpr RealtimeNotice<RealtimeNothing> Stop{"/stop"};

static void Print(const std::string& line) {
    std::puts(line.c_str());
    std::fflush(stdout);
}

static Task<> Talk(RealtimeTransportRef server) {
    Print("connected");
    Print("answer " + (co_await server->Send(Echo, {"grüße"})).Text);
    co_await server->SendBytes(Bytes, {1, 2, 255}, {"three"});
}

int main(int, char** words) {
    Log::SetConsole(false);
    App::Start(SetUpApp);
    const RealtimeTransportRef server = MakeOwned<SocketIoRealtimeGameServerTransport>(words[1], "token", "session");
    bool ends = false;
    server->OnConnected.Add([&] { Talk(server).Forget(); });
    server->OnDisconnected.Add([] { Print("disconnected"); });
    const auto bytes = server->Subscribe(BytesBack, [](const SocketIoBytes& bytes, const Word& word) {
        Print(fmt::format("bytes {} {}", fmt::join(bytes, " "), word.Text));
    });
    const auto question = server->Subscribe(Question, [](const Word& word) { return Word{word.Text + "!"}; });
    const auto stop = server->Subscribe(Stop, [&] { ends = true; });
    while (!ends) {
        App::Pump();
        std::this_thread::sleep_for(std::chrono::milliseconds(16));
    }
    server->Dispose();
    App::Stop();
}
