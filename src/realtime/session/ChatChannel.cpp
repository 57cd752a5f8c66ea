#include "realtime/session/ChatChannel.h"

#include <charconv>

#include "app/QvrLocalizationController.h"
#include "engine/core/Waits.h"
#include "foundation/D.h"
#include "foundation/EnumUtility.h"
#include "foundation/Scopes.h"
#include "gamedata/GameDatabase.h"
#include "model/ChatSettings.h"
#include "realtime/ChatClient.h"

using State = RealtimeConnectionState;

Owned<IChatChannel> ChatClient::JoinGlobal() {
    const auto language = EnumUtility::NameOf(QvrLocalizationController::ActiveLanguage());
    return JoinChannel("global-" + std::string(language), TextOf(GameDatabase::First<ChatSettings>().GlobalChatName),
                       ChatChannelScope::Global);
}
Owned<IChatChannel> ChatClient::JoinChannel(std::string channel, std::string name, ChatChannelScope scope) {
    return MakeOwned<ChatChannel>(std::move(channel), std::move(name), scope, _playerMetadataClient, _transport);
}

ChatChannel::ChatChannel(std::string channel, std::string name, ChatChannelScope scope,
                         PlayerMetadataClientRef playerMetadataClient, RealtimeTransportRef transport)
    : _displayName(std::move(name)),
      _scope(scope),
      _playerMetadataClient(std::move(playerMetadataClient)),
      _transport(std::move(transport)),
      _channel(std::move(channel)) {
    const auto add = [this](Subscription subscription) { _subscriptions.push_back(std::move(subscription)); };
    add(_transport->OnConnected.Subscribe([this] { Join().Forget(); }));
    add(_transport->OnDisconnected.Subscribe([this] { _requiresRejoin = true; }));
    add(_transport->Subscribe(RealtimeEvents::AccountBanned,
                              [this](const AccountBanDto& ban) { MarkMessagesOf(ban.AccountId); }));
    add(_transport->Subscribe(RealtimeEvents::UserMessage, _channel,
                              [this](const UserMessageDto& message) { return Receive(message); }));
    add(_transport->Subscribe(RealtimeEvents::SystemMessage, _channel,
                              [this](const SystemMessageDto& message) { return Receive(message); }));
    add(_transport->Subscribe(RealtimeEvents::UserCountUpdated, _channel,
                              [this](const UserCountDto& users) { SetUserCount(users.UserCount); }));
    if (_transport->ConnectionState() == State::Open) Join().Forget();
}

// Where the connection ends first, the channel is left as well.
static Task<> EndQuietly(Task<> leaving) {
    co_await leaving.Ended();
    leaving.MarkObserved();
}

void ChatChannel::Dispose() {
    _disposed = true;
    _subscriptions.clear();
    if (_transport->ConnectionState() == State::Open) EndQuietly(LeaveChannel()).Forget();
}

Task<> ChatChannel::Join() {
    _requiresRejoin = false;
    _isJoiningChannel = true;
    {
        const DisposeCallback ended([this] { _isJoiningChannel = false; });
        D::Log("Joining chat channel...");
        const auto users = co_await _transport->Send(RealtimeEvents::JoinChannel, {_channel});
        D::Log("Joined chat channel.");
        if (users.UserCount != _userCount && !_disposed)
            D::Log("User count updated since we last connected (or is first connection): {} -> {}", _userCount,
                   users.UserCount);
        SetUserCount(users.UserCount);
    }
    if (!_disposed) co_return;
    D::Log("Chat channel was disposed of while connecting, leaving channel...");
    co_await LeaveChannel();
}

Task<> ChatChannel::LeaveChannel() { co_await _transport->Send(RealtimeEvents::LeaveChannel, {_channel}); }

State ChatChannel::ConnectionState() const {
    if (_isJoiningChannel || _requiresRejoin) return State::Connecting;
    return _disposed ? State::Closed : _transport->ConnectionState();
}

void ChatChannel::SetUserCount(int count) {
    if (_disposed || count == _userCount) return;
    _userCount = count;
    OnChatUserCountUpdated(count);
}

void ChatChannel::Raise(ChatEntryRef entry) {
    if (_disposed) return;
    _messageHistory.push_back(entry);
    if (_messageHistory.size() > LongestHistory) _messageHistory.pop_front();
    OnChatEntryGenerated(_scope, std::move(entry));
}

Task<> ChatChannel::Receive(UserMessageDto message) {
    auto sender = co_await _playerMetadataClient->Get(message.AccountId);
    Raise(std::make_shared<ChatMessage>(std::move(sender), std::move(message.Message)));
}

void ChatChannel::MarkMessagesOf(const Uuid& bannedAccount) const {
    for (const auto& entry : _messageHistory)
        if (auto* message = dynamic_cast<ChatMessage*>(entry.get());
            message && message->Sender.AccountId == bannedAccount)
            message->SetDisplayState(ChatMessageDisplayState::Deleted);
}

static TimeSpan SecondsIn(const std::string& text) {
    constexpr double longest = 1e9;
    double seconds = 0;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data(), end, seconds).ptr != end) return TimeSpan(0);
    return std::chrono::duration_cast<TimeSpan>(
        std::chrono::duration<double>(seconds > 0 ? std::min(seconds, longest) : 0));
}

Task<> ChatChannel::Receive(SystemMessageDto message) {
    switch (message.Type) {
        case SystemMessageType::UserJoined:
        case SystemMessageType::UserLeft: {
            auto user = co_await _playerMetadataClient->Get(message.Context);
            Raise(std::make_shared<UserContextSystemMessage>(std::move(user), message.Type));
            break;
        }
        case SystemMessageType::SendErrorRateLimited:
        case SystemMessageType::SendError:
            _isRefused = true;
            Raise(std::make_shared<SendErrorSystemMessage>(message.Type));
            break;
        case SystemMessageType::SendErrorBanned:
            _isRefused = true;
            Raise(std::make_shared<SendErrorBannedMessage>(SecondsIn(message.Context), message.Type));
            break;
        default:
            D::Error("Unknown system message type: {}", int(message.Type));
            Raise(std::make_shared<FallbackSystemMessage>(message.Type));
    }
}

Task<bool> ChatChannel::SendChatMessage(std::string message) {
    D::Log("Sending message: {}", message);
    constexpr double longest = 10;  // until there is a connection
    const double end = Time::UnscaledNow() + longest;
    const auto state = [this, end] {
        return _disposed || Time::UnscaledNow() >= end ? State::Closed : ConnectionState();
    };
    const auto before = _unanswered.extract(message);
    const Uuid id = before ? before.mapped() : Uuid::Random();
    try {
        if (co_await RealtimeConnectionStateUtility::TrySendSafeAndSlow(_transport, state, RealtimeEvents::SendMessage,
                                                                        {_channel, message, id}))
            co_return !std::exchange(_isRefused, false);
    } catch (const std::runtime_error& error) {
        D::Log("Nobody knows whether a message is there: {}", error.what());
        _isRefused = false;
        _unanswered[message] = id;
    }
    Raise(std::make_shared<SendErrorSystemMessage>(SystemMessageType::SendError));
    co_return false;
}

Task<> ChatChannel::ReportMessage(std::shared_ptr<ChatMessage> message) {
    D::Log("Reporting message: {}", message->Message);
    message->SetDisplayState(ChatMessageDisplayState::Reported);
    for (bool isAnswered = false; !isAnswered && !_disposed;) {
        try {
            co_await RealtimeConnectionStateUtility::TrySendSafeAndSlow(
                _transport, [this] { return ConnectionState(); }, RealtimeEvents::ReportMessage,
                {message->Sender.AccountId, message->Message});
            isAnswered = true;
        } catch (const std::runtime_error&) {  // the connection broke: it comes back
        }
        if (!isAnswered) co_await NextFrame(DestroyToken());
    }
}
