#include "realtime/Lobby.h"

#include "engine/core/Waits.h"
#include "foundation/D.h"
#include "model/Livery.h"
#include "realtime/ChatEntries.h"

using State = RealtimeConnectionState;

// ------------------------------------------------------------------------------------------------- joining and leaving

template<class TPlayer>
Lobby<TPlayer>::Lobby(LobbyClients clients, std::string displayName, CarBuild carBuild)
    : _clients(std::move(clients)),
      _carBuild(Livery::ForOthers(std::move(carBuild))),
      _displayName(std::move(displayName)) {
    _connectionSubscriptions.push_back(_clients.transport->OnConnected.Subscribe([this] { JoinOnce().Forget(); }));
    _connectionSubscriptions.push_back(
        _clients.transport->OnDisconnected.Subscribe([this] { _requiresRejoin = true; }));
}

template<class TPlayer>
void Lobby<TPlayer>::StartJoining() {
    if (_clients.transport->ConnectionState() == State::Open) JoinOnce().Forget();
}

template<class TPlayer>
Task<> Lobby<TPlayer>::JoinOnce() {
    if (_disposed) co_return;
    const int attempt = ++_attempt;
    _requiresRejoin = false;
    _isJoining = true;
    _subscriptions.clear();
    try {
        co_await Join();
    } catch (...) {
        D::Error("Failed to join {}...", Place());
        D::Exception();
    }
    if (attempt == _attempt) _isJoining = false;
    if (_disposed) co_await Leave();
}

template<class TPlayer>
Task<> Lobby<TPlayer>::Enter(Uuid id, std::vector<LobbyMemberDto> members, std::vector<Subscription> subscriptions) {
    if (_disposed) {
        _id = id;  // only to leave it
        co_return;
    }
    if (id != _id) Clear();
    _id = id;
    _subscriptions = std::move(subscriptions);
    if (!_chatChannel) {  // else it joins again by itself
        _chatChannel = _clients.chat->JoinChannel(id, _displayName, ChatChannelScope::Local);
        _chatChannel->OnChatEntryGenerated.Add(this, [this](ChatChannelScope scope, const ChatEntryRef& entry) {
            this->OnChatEntryGenerated(scope, entry);
        });
        _chatChannel->OnChatUserCountUpdated.Add(this, [this](int count) { this->OnChatUserCountUpdated(count); });
    }

    const auto isThere = [&](const std::string& connection) {
        return std::ranges::any_of(members, [&](const auto& member) { return member.ConnectionId.Id() == connection; });
    };
    std::erase_if(_arriving, [&](const auto& arriving) { return !isThere(arriving.first); });
    for (const auto& player : std::vector(_players))
        if (!isThere(player->ConnectionId)) MemberLeft({player->Player.AccountId, player->ConnectionId});
    std::vector<Task<>> arrivals;
    for (auto& member : members) arrivals.push_back(MemberJoined(std::move(member)));
    co_await WhenAll(std::move(arrivals));
}

template<class TPlayer>
Task<> Lobby<TPlayer>::Leave() {
    if (Uuid::IsNullOrEmpty(_id)) co_return;
    const auto id = _id;
    Clear();
    if (_clients.transport->ConnectionState() == State::Open) co_await SayGoodbye(id);
}

template<class TPlayer>
void Lobby<TPlayer>::Clear() {
    const Pinned alive(*this);
    for (const auto& player : std::exchange(_players, {})) {
        try {
            OnPlayerLeft(player);
        } catch (...) {
            D::Error("Failed to invoke OnPlayerLeft");
            D::Exception();
        }
    }
    _arriving.clear();
    _subscriptions.clear();
    _chatChannel.reset();
    _id = {};
}

template<class TPlayer>
void Lobby<TPlayer>::Dispose() {
    if (std::exchange(_disposed, true)) return;
    _connectionSubscriptions.clear();
    Leave().Forget();
    Clear();
}

// ------------------------------------------------------------------------------------------------------------- members

template<class TPlayer>
auto Lobby<TPlayer>::FindPlayer(const Uuid& connectionId) const -> PlayerRef {
    const auto found =
        std::ranges::find(_players, connectionId, [](const auto& player) { return player->ConnectionId; });
    return found == _players.end() ? nullptr : *found;
}

// While a name is asked for, the same member may be announced again or leave.
template<class TPlayer>
Task<> Lobby<TPlayer>::MemberJoined(LobbyMemberDto member) {
    if (IsLocal(member.AccountId)) co_return;
    if (const auto present = FindPlayer(member.ConnectionId)) {
        if (StaysTheSame(*present, member.CarBuild)) co_return;
        RemovePlayer(present);
    }
    const auto& connection = member.ConnectionId.Id();
    const bool isAskedFor = _arriving.contains(connection);
    _arriving.insert_or_assign(connection, std::move(member.CarBuild));
    if (isAskedFor) co_return;
    PlayerMetadata metadata;
    try {
        metadata = co_await _clients.playerMetadata->Get(member.AccountId);
    } catch (...) {
        _arriving.erase(connection);
        throw;
    }
    auto arrived = _arriving.extract(connection);
    if (!arrived) co_return;
    const auto player =
        std::make_shared<TPlayer>(std::move(metadata), member.ConnectionId, std::move(arrived.mapped()));
    D::Log("Player {} joined {}", player->Player.Username, Place());
    _players.push_back(player);
    OnPlayerJoined(player);
}

template<class TPlayer>
void Lobby<TPlayer>::MemberLeft(const LobbyConnectionDto& member) {
    if (IsLocal(member.AccountId) || _arriving.erase(member.ConnectionId) > 0) return;
    if (const auto player = FindPlayer(member.ConnectionId))
        RemovePlayer(player);
    else
        D::Warn("Received member left for unknown player {}", member.AccountId.Id());
}

template<class TPlayer>
void Lobby<TPlayer>::RemovePlayer(const PlayerRef& player) {
    D::Log("Player {} left {}", player->Player.Username, Place());
    player->CarDriver->Connected = false;
    std::erase(_players, player);
    OnPlayerLeft(player);
}

// ------------------------------------------------------------------------------------------------------------ the chat

template<class TPlayer>
State Lobby<TPlayer>::ConnectionState() const {
    const auto joined = _isJoining || _requiresRejoin ? State::Connecting : HasJoined() ? State::Open : State::Broken;
    return RealtimeConnectionStateUtility::GetLowestState(joined, _disposed ? State::Closed : State::Open,
                                                          _clients.transport->ConnectionState());
}

template<class TPlayer>
Task<Ref<IChatChannel>> Lobby<TPlayer>::WaitForChannel(std::string_view what) {
    if (ConnectionState() == State::Disabled) {
        D::Warn("Cannot perform this action as realtime connection is disabled...");
        co_return nullptr;
    }
    if (!CanChat(what)) co_return nullptr;
    constexpr double longest = 10;
    const double end = Time::UnscaledNow() + longest;
    // Behind a break the lobby may be another one, with a chat of its own.
    const auto isThere = [this] { return _chatChannel && !_requiresRejoin && !_isJoining; };
    co_await WaitUntil([&] { return isThere() || _disposed || Time::UnscaledNow() >= end; });
    co_return isThere() ? _chatChannel.get() : nullptr;
}

template<class TPlayer>
Task<bool> Lobby<TPlayer>::SendChatMessage(std::string message) {
    const auto channel = co_await WaitForChannel("send chat message");
    if (channel && co_await channel->SendChatMessage(std::move(message))) co_return true;
    if (!channel)  // else it has said so
        OnChatEntryGenerated(Scope(), std::make_shared<SendErrorSystemMessage>(SystemMessageType::SendError));
    co_return false;
}
template<class TPlayer>
Task<> Lobby<TPlayer>::ReportMessage(std::shared_ptr<ChatMessage> message) {
    if (const auto channel = co_await WaitForChannel("report message"))
        co_await channel->ReportMessage(std::move(message));
}

template class Lobby<OnlineCruisePlayer>;
template class Lobby<CarMeetPlayer>;
