// What a player shares with others who are at the same place: its members, its chat, and how it comes back after every
// break of the connection. It joins by itself and leaves when it goes, raising OnPlayerLeft for everybody.
#pragma once
#include "realtime/ChatClient.h"
#include "realtime/LobbyPlayers.h"

// What lobbies stand on.
struct LobbyClients {
    RealtimeTransportRef transport;
    PlayerMetadataClientRef playerMetadata;
    ChatClientRef chat;
};

template<class TPlayer>
class Lobby : public IChatChannel {
public:
    using PlayerRef = std::shared_ptr<TPlayer>;
    Event<PlayerRef> OnPlayerJoined, OnPlayerLeft;
    const std::vector<PlayerRef>& Players() const { return _players; }  // in the order in which they came

    void Dispose();  // nothing happens in it any more

    ChatChannelScope Scope() const override { return ChatChannelScope::Local; }
    std::string ChatChannelDisplayName() const override { return _displayName; }
    RealtimeConnectionState ConnectionState() const final;
    int GetChatUserCount() const override { return _chatChannel ? _chatChannel->GetChatUserCount() : 0; }
    Task<bool> SendChatMessage(std::string message) override;
    Task<> ReportMessage(std::shared_ptr<ChatMessage> message) override;

protected:
    Lobby(LobbyClients clients, std::string displayName, CarBuild carBuild);
    void StartJoining();  // where the connection is open already

    // One attempt. Between the server's answer and Enter nothing is waited for, or events of the lobby are missed.
    virtual Task<> Join() = 0;
    virtual Task<> SayGoodbye(Uuid id) = 0;
    virtual std::string_view Place() const = 0;  // "cruise", for the log
    // A member is there once more, with this build. False: as another player, who takes the place of this one.
    virtual bool StaysTheSame(TPlayer& player, const CarBuild& build) = 0;
    virtual bool HasJoined() const { return true; }  // as far as the last attempt tells
    virtual bool CanChat(std::string_view what) const { return true; }

    // Takes the place of the lobby before, if it is another one, and of what was subscribed to.
    Task<> Enter(Uuid id, std::vector<LobbyMemberDto> members, std::vector<Subscription> subscriptions);
    Task<> Leave();
    Task<> JoinOnce();
    bool IsDisposed() const { return _disposed; }

    Task<> MemberJoined(LobbyMemberDto member);
    void MemberLeft(const LobbyConnectionDto& member);
    PlayerRef FindPlayer(const Uuid& connectionId) const;
    bool IsLocal(const Uuid& accountId) const { return accountId == _clients.playerMetadata->LocalAccountId(); }

    const LobbyClients _clients;
    CarBuild _carBuild;  // the player's own
    Uuid _id;            // of the lobby joined last, which is tried first after a break; none: it was left

private:
    void Clear();
    void RemovePlayer(const PlayerRef& player);
    Task<Ref<IChatChannel>> WaitForChannel(std::string_view what);

    const std::string _displayName;
    std::vector<PlayerRef> _players;
    std::map<std::string, CarBuild> _arriving;  // members whose names are being asked for, by connection
    Owned<IChatChannel> _chatChannel;
    std::vector<Subscription> _subscriptions, _connectionSubscriptions;
    int _attempt = 0;
    bool _disposed = false, _requiresRejoin = false, _isJoining = false;
    std::stop_callback<std::function<void()>> _atEnd{DestroyToken(), [this] { Dispose(); }};
};
