#include "realtime/OnlineCruiseLobby.h"

#include "app/QvrLocalizationController.h"
#include "foundation/D.h"
#include "foundation/EnumUtility.h"
#include "realtime/ChatEntries.h"
#include "realtime/wire/CompressableStreamedRecordingChunk.h"

using State = RealtimeConnectionState;

OnlineCruiseLobby::OnlineCruiseLobby(LobbyClients clients, std::string displayName,
                                     LobbyConnectionParams connectionParams, CarBuild carBuild)
    : Lobby(std::move(clients), std::move(displayName), std::move(carBuild)),
      _connectionParams(std::move(connectionParams)) {
    StartJoining();
}

Task<> OnlineCruiseLobby::Join() {
    auto answer = co_await AskToJoin();
    const bool hasJoined =
        answer.ResultType == LobbyJoinResultType::Success && !Uuid::IsNullOrEmpty(answer.OnlineCruiseId);
    if (!hasJoined && answer.ResultType == LobbyJoinResultType::Success)
        answer.ResultType = LobbyJoinResultType::Unknown;
    _lobbyJoinResultType = answer.ResultType;
    D::Log("Joined cruise with result {}", EnumUtility::NameOf(answer.ResultType));
    if (!IsDisposed())
        OnChatEntryGenerated(ChatChannelScope::Local,
                             std::make_shared<LobbyJoinResultTypeMessage>(_connectionParams, answer.ResultType));
    if (!hasJoined) {
        D::Warn("Failed to join cruise...");
        co_return;
    }
    D::Log("Joined cruise with {} members", answer.Members.size());
    co_await Enter(answer.OnlineCruiseId, std::move(answer.Members), Listen(answer.OnlineCruiseId));
    D::Log("Cruise setup complete!");
}

Task<CruiseJoinDto> OnlineCruiseLobby::AskToJoin() {
    const auto& transport = _clients.transport;
    if (!Uuid::IsNullOrEmpty(_id)) {
        D::Log("Trying to rejoin cruise...");
        auto answer = co_await transport->Send(RealtimeEvents::RejoinCruise, {_id, _carBuild});
        D::Log("Rejoined cruise with result {}", EnumUtility::NameOf(answer.ResultType));
        if (answer.ResultType == LobbyJoinResultType::Success) co_return answer;
    }
    D::Log("Joining cruise...");
    if (const auto* coded = std::get_if<ConnectWithLobbyCode>(&_connectionParams)) {
        D::Log("Joining custom cruise...");
        co_return co_await transport->Send(RealtimeEvents::JoinCruiseWithCode,
                                           {coded->Category, coded->Code, _carBuild});
    }
    D::Log("Joining random cruise...");
    co_return co_await transport->Send(RealtimeEvents::JoinRandomCruise,
                                       {std::get<ConnectToRandomLobby>(_connectionParams).Category,
                                        QvrLocalizationController::ActiveLanguage(), _carBuild});
}

std::vector<Subscription> OnlineCruiseLobby::Listen(const Uuid& id) {
    std::vector<Subscription> subscriptions;
    const auto listen = [&](const auto& notice, auto handler) {
        subscriptions.push_back(_clients.transport->Subscribe(notice, id.Id(), std::move(handler)));
    };
    listen(RealtimeEvents::CruiseReconnectRequired, [this, isFirst = std::make_shared<bool>(true)] {
        return std::exchange(*isFirst, false) ? Reconnect() : Finished();
    });
    listen(RealtimeEvents::CruiseMemberJoined, [this](const CruiseMemberDto& member) { return MemberJoined(member); });
    listen(RealtimeEvents::CruiseMemberLeft, [this](const CruiseMemberLeftDto& member) { MemberLeft(member); });
    listen(RealtimeEvents::CruiseChunk, [this](const SocketIoBytes& bytes, const CruiseMemberChunkReceivedDto& sender) {
        return ChunkReceived(bytes, sender);
    });
    return subscriptions;
}

Task<> OnlineCruiseLobby::Reconnect() {
    D::Warn("Forced reconnect by server...");
    co_await Leave();
    if (_clients.transport->ConnectionState() == State::Open) co_await JoinOnce();
}

Task<> OnlineCruiseLobby::SayGoodbye(Uuid id) {
    co_await _clients.transport->SendNoAck(RealtimeEvents::LeaveCruise, {std::move(id)});
}

Task<> OnlineCruiseLobby::ChunkReceived(SocketIoBytes bytes, CruiseMemberChunkReceivedDto sender) {
    const auto player = IsLocal(sender.AccountId) ? nullptr : FindPlayer(sender.ConnectionId);
    if (!player) co_return;
    const auto chunk = co_await OnWorker([bytes = std::move(bytes)] {
        return CompressableStreamedRecordingChunk::Deserialise(bytes).ConvertToRegularChunk();
    });
    player->ChunkReceived(chunk);
}

Task<> OnlineCruiseLobby::BroadcastChunk(StreamedRecordingChunk chunk) {
    if (ConnectionState() != State::Open || Players().empty()) co_return;
    const auto id = _id;
    auto bytes =
        co_await OnWorker([chunk = std::move(chunk)] { return chunk.ConverToCompressableChunk().Serialise(); });
    if (ConnectionState() == State::Open)
        co_await _clients.transport->SendBytes(RealtimeEvents::BroadcastChunk, std::move(bytes), {id});
}
