// One channel of the chat: joined, followed and left.
#pragma once
#include <deque>

#include "realtime/ChatEntries.h"
#include "realtime/PlayerMetadataClient.h"

class ChatChannel final : public IChatChannel {
public:
    ChatChannel(std::string channel, std::string name, ChatChannelScope scope,
                PlayerMetadataClientRef playerMetadataClient, RealtimeTransportRef transport);

    ChatChannelScope Scope() const override { return _scope; }
    std::string ChatChannelDisplayName() const override { return _displayName; }
    RealtimeConnectionState ConnectionState() const override;
    int GetChatUserCount() const override { return _userCount; }
    Task<bool> SendChatMessage(std::string message) override;
    Task<> ReportMessage(std::shared_ptr<ChatMessage> message) override;

private:
    void Dispose();
    Task<> Join();
    Task<> LeaveChannel();
    void SetUserCount(int count);
    void Raise(ChatEntryRef entry);
    Task<> Receive(UserMessageDto message);
    Task<> Receive(SystemMessageDto message);
    void MarkMessagesOf(const Uuid& bannedAccount) const;

    static constexpr std::size_t LongestHistory = 256;

    const std::string _displayName;
    const ChatChannelScope _scope;
    const PlayerMetadataClientRef _playerMetadataClient;
    const RealtimeTransportRef _transport;
    const std::string _channel;
    bool _disposed = false, _requiresRejoin = false, _isJoiningChannel = false;
    int _userCount = 0;
    bool _isRefused = false;                  // the message that the server answers next
    std::map<std::string, Uuid> _unanswered;  // the connection broke: nobody knows whether they are there
    std::vector<Subscription> _subscriptions;
    std::deque<ChatEntryRef> _messageHistory;
    std::stop_callback<std::function<void()>> _atEnd{DestroyToken(), [this] { Dispose(); }};
};
