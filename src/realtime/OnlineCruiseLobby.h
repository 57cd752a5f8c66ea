// The players who drive in a district together. Each streams its car to the others, in chunks.
//
//   _lobby = client.JoinCruise(TextOf(district->Name), ConnectToRandomLobby{district->GetId()}, car->Build());
//   _lobby->OnPlayerJoined.Add(this, [this](const OnlineCruisePlayerRef& player) { ... });
//
// After a break of the connection all players leave and join anew, as other objects.
#pragma once
#include "realtime/Lobby.h"
#include "realtime/LobbyConnectionParams.h"

class OnlineCruiseLobby final : public Lobby<OnlineCruisePlayer> {
public:
    OnlineCruiseLobby(LobbyClients clients, std::string displayName, LobbyConnectionParams connectionParams,
                      CarBuild carBuild);

    // Drops the chunk while nobody is there to see the car.
    Task<> BroadcastChunk(StreamedRecordingChunk chunk);

    int GetChatUserCount() const override { return HasJoined() ? Lobby::GetChatUserCount() : 1; }

private:
    Task<> Join() override;
    Task<> SayGoodbye(Uuid id) override;
    std::string_view Place() const override { return "cruise"; }
    bool StaysTheSame(OnlineCruisePlayer& player, const CarBuild& build) override { return false; }
    bool HasJoined() const override { return _lobbyJoinResultType == LobbyJoinResultType::Success; }
    Task<CruiseJoinDto> AskToJoin();
    std::vector<Subscription> Listen(const Uuid& id);
    Task<> Reconnect();
    Task<> ChunkReceived(SocketIoBytes bytes, CruiseMemberChunkReceivedDto sender);

    const LobbyConnectionParams _connectionParams;
    LobbyJoinResultType _lobbyJoinResultType = LobbyJoinResultType::Unknown;
};

class OnlineCruiseClient final : public Object {
public:
    explicit OnlineCruiseClient(LobbyClients clients) : _clients(std::move(clients)) {}
    Owned<OnlineCruiseLobby> JoinCruise(std::string displayName, LobbyConnectionParams connectionParams,
                                        CarBuild carBuild) {
        return MakeOwned<OnlineCruiseLobby>(_clients, std::move(displayName), std::move(connectionParams),
                                            std::move(carBuild));
    }

private:
    const LobbyClients _clients;
};
