// Players and their server, over a real connection.
#include "app/GameplaySettings.h"
#include "app/QvrLocalizationController.h"
#include "engine/services/Folders.h"
#include "gamedata/tests/TestDatabase.h"
#include "localserver/tests/OnlineGame.h"
#include "localserver/tests/ServerFixture.h"
#include "realtime/OnlineCruiseLobby.h"
#include "realtime/SessionClients.h"

namespace {

class BothSides : public ServerFixture {
protected:
    // One player with a connection of their own. The chat callback keeps the address of this
    // object, so a Driver has to stay where it was built. The cruise is declared after the game
    // and therefore goes before it.
    struct Driver {
        explicit Driver(OnlineGame played) : game(std::move(played)) {
            const PlayerMetadataClientRef names = MakeOwned<PlayerMetadataClient>(game.account, game.realtime);
            const LobbyClients clients{game.realtime, names, MakeOwned<ChatClient>(game.realtime, names)};
            cruise = OnlineCruiseClient(clients).JoinCruise("Brinehook", ConnectToRandomLobby{"brinehook"},
                                                            CarBuild::Stock(Find<CarDefinition>("nibbet")));
            cruise->OnChatEntryGenerated.Add([this](ChatChannelScope, const ChatEntryRef& entry) {
                // Other kinds of chat entries pass by here and leave the last heard message as it
                // was.
                if (const auto* message = dynamic_cast<const ChatMessage*>(entry.get()))
                    heard = message->Sender.Username + ": " + message->Message;
            });
        }
        // The size is checked before the first player is read, so an empty lobby gives false. A
        // second stranger would give false as well.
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
    // Keeps the first server's port in the options, so that a later Start can come back where the
    // players look for it. The last colon is taken because the scheme has one of its own.
    options.port = std::stoi(server->Uri().substr(server->Uri().rfind(':') + 1));
    Driver mio(OnlineGame(Register("Mio"))), tess(OnlineGame(Register("Tess")));
    const auto together = [&] { return mio.Sees("Tess") && tess.Sees("Mio"); };
    const auto meet = [&] {
        OnlineGame::WaitFor(together);
        StreamedRecordingChunk chunk;
        chunk.EndFrameIndex = FrameIndex(24);
        chunk.FrameInputs.resize(24);
        // Asked for before the chunk is sent, or it could arrive while nobody listens.
        const auto received = tess.cruise->Players()[0]->ChunkReceived.Next();
        ServerGame::Wait(mio.cruise->BroadcastChunk(chunk));
        EXPECT_EQ(ServerGame::Wait(received).FrameInputs.size(), 24u);
        // Each meeting sends the same "hi". Without clearing, the line of the meeting before would
        // already satisfy the wait.
        mio.heard.clear();
        ServerGame::Wait(tess.cruise->SendChatMessage("hi"));
        OnlineGame::WaitFor([&] { return mio.heard == "Tess: hi"; });
    };
    meet();
    // Right after the break both may still seem to be together. Only another entry for Tess shows
    // that she left and came back.
    const auto before = mio.cruise->Players()[0];
    tess.game.LoseConnection();
    OnlineGame::WaitFor([&] { return together() && mio.cruise->Players()[0] != before; });
    meet();

    Start();  // the server, anew
    // The old connections have to be seen to fall first, or the meeting could begin on them.
    OnlineGame::WaitFor([&] { return !together(); });
    meet();
    tess.cruise.reset();
    OnlineGame::WaitFor([&] { return mio.cruise->Players().empty(); });
}

TEST_F(BothSides, ThePlayerStaysInUntilSomebodyElsePlays) {
    Start();
    options.port = std::stoi(server->Uri().substr(server->Uri().rfind(':') + 1));
    const auto files = Folder() + "/player";
    // The folders are shared by the whole process, so their values are copied here and put back at
    // the end.
    const std::string before[] = {Folders::Persistent(), Folders::TemporaryCache(), Folders::Shipped()};
    Folders::Set(files, files, files);
    GameplaySettings::Setup(LocalJsonStorage(files));
    ServerGame game(server->Uri());
    // Held here as well as by the client, because the rival needs its token later.
    const std::shared_ptr<GameServerTransport> transport = std::move(game.transport);
    const auto client = MakeOwned<GameServerClient>(transport, LocalJsonStorage(files), CancelToken());
    ServerGame::Wait(client->RegisterAsGuest("Mio"));
    ServerGame::Wait(client->StartSession());
    const auto clients = ServerGame::Wait(SessionClients::Create(client.get()));
    const auto waitForChat = [&] {
        OnlineGame::WaitFor([&] { return clients->ChatClient().ConnectionState() == RealtimeConnectionState::Open; });
    };
    waitForChat();
    const auto name = [&] {
        return ServerGame::Wait(clients->PlayerMetadataClient().Get(client->Account().Id)).Username;
    };
    EXPECT_EQ(name(), "Mio");
    ServerGame::Wait(client->ChangeUsername("Mio_7"));
    EXPECT_EQ(name(), "Mio_7");

    // Since an e-mail was linked, the login is another one. The next break shows whether the connection knows.
    ServerGame::Wait(client->InitiateConnectEmail("mio@harbour.example"));
    ServerGame::Wait(client->CompleteConnectEmail("mio@harbour.example", CodeFor("mio@harbour.example")));
    Start();
    // Waits for the break before it waits for the chat, as the connection from before the restart
    // would count as open.
    OnlineGame::WaitFor([&] { return clients->ChatClient().ConnectionState() != RealtimeConnectionState::Open; });
    waitForChat();

    // The rival has a transport of its own but borrows the player's token, so its new session
    // takes the place of the first one.
    auto rival = Visit();
    rival.transport->SetPlayerAuthorization(transport->AuthToken());
    rival.Ask(Operations::StartNewSession());
    const auto lost = clients->Lost();
    // Finish only waits for the end. The failure comes out of Result, where it is expected.
    ServerGame::Finish(lost);
    EXPECT_THROW(lost.Result(), QvrRestApiException);
    GameplaySettings::Forget();
    QvrLocalizationController::Forget();
    Folders::Set(before[0], before[1], before[2]);
}

}  // namespace
