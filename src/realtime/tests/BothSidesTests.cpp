// Players and their server, over a real connection.
#include "gamedata/tests/TestDatabase.h"
#include "localserver/tests/OnlineGame.h"
#include "localserver/tests/ServerFixture.h"
#include "realtime/OnlineCruiseLobby.h"

namespace {

class BothSides : public ServerFixture {
protected:
    struct Driver {
        explicit Driver(OnlineGame played) : game(std::move(played)) {
            const PlayerMetadataClientRef names = MakeOwned<PlayerMetadataClient>(game.account, game.realtime);
            const LobbyClients clients{game.realtime, names, MakeOwned<ChatClient>(game.realtime, names)};
            cruise = OnlineCruiseClient(clients).JoinCruise("Brinehook", ConnectToRandomLobby{"brinehook"},
                                                            CarBuild::Stock(Find<CarDefinition>("nibbet")));
            cruise->OnChatEntryGenerated.Add([this](ChatChannelScope, const ChatEntryRef& entry) {
                if (const auto* message = dynamic_cast<const ChatMessage*>(entry.get()))
                    heard = message->Sender.Username + ": " + message->Message;
            });
        }
        bool Sees(const std::string& name) const {
            return cruise->ConnectionState() == RealtimeConnectionState::Open && cruise->Players().size() == 1 &&
                   cruise->Players()[0]->Player.Username == name;
        }
        OnlineGame game;
        Owned<OnlineCruiseLobby> cruise;
        std::string heard;
    };
    LogLines log;
};

TEST_F(BothSides, PlayersDriveAndTalkThroughEveryBreak) {
    Start();
    options.port = std::stoi(server->Uri().substr(server->Uri().rfind(':') + 1));
    Driver mio(OnlineGame(Register("Mio"))), tess(OnlineGame(Register("Tess")));
    const auto together = [&] { return mio.Sees("Tess") && tess.Sees("Mio"); };
    const auto meet = [&] {
        OnlineGame::WaitFor(together);
        StreamedRecordingChunk chunk;
        chunk.EndFrameIndex = FrameIndex(24);
        chunk.FrameInputs.resize(24);
        const auto received = tess.cruise->Players()[0]->ChunkReceived.Next();
        ServerGame::Wait(mio.cruise->BroadcastChunk(chunk));
        EXPECT_EQ(ServerGame::Wait(received).FrameInputs.size(), 24u);
        mio.heard.clear();
        ServerGame::Wait(tess.cruise->SendChatMessage("hi"));
        OnlineGame::WaitFor([&] { return mio.heard == "Tess: hi"; });
    };
    meet();
    const auto before = mio.cruise->Players()[0];
    tess.game.LoseConnection();
    OnlineGame::WaitFor([&] { return together() && mio.cruise->Players()[0] != before; });
    meet();

    Start();  // the server, anew
    OnlineGame::WaitFor([&] { return !together(); });
    meet();
    tess.cruise.reset();
    OnlineGame::WaitFor([&] { return mio.cruise->Players().empty(); });
}

}  // namespace
