// A channel that people write in: the whole world's, a cruise's, a meet's.
#pragma once
#include "backend/realtime/RealtimeConnectionState.h"
#include "engine/core/Event.h"
#include "model/PlayerMetadata.h"

enum class ChatChannelScope { Global, Local };

// A line of a chat. Displays are chosen by its class.
struct BaseChatEntry {
    virtual ~BaseChatEntry() = default;
};
using ChatEntryRef = std::shared_ptr<BaseChatEntry>;

enum class ChatMessageDisplayState { Normal, Reported, Deleted };

class ChatMessage final : public BaseChatEntry {
public:
    ChatMessage(PlayerMetadata sender, std::string message) : Sender(std::move(sender)), Message(std::move(message)) {}
    const PlayerMetadata Sender;
    const std::string Message;  // as it was received: plain text

    Event<> OnDisplayStateChanged;
    ChatMessageDisplayState DisplayState() const { return _displayState; }
    void SetDisplayState(ChatMessageDisplayState state) {
        if (state == _displayState) return;
        _displayState = state;
        OnDisplayStateChanged();
    }

private:
    ChatMessageDisplayState _displayState = ChatMessageDisplayState::Normal;
};

class IChatReceiver {
public:
    virtual ~IChatReceiver() = default;
    Event<ChatChannelScope, ChatEntryRef> OnChatEntryGenerated;
    Event<int> OnChatUserCountUpdated;
    virtual int GetChatUserCount() const = 0;
};

class IChatSender {
public:
    virtual ~IChatSender() = default;
    // True once it is there. Otherwise a line of the chat says why not, and the player may send it again.
    virtual Task<bool> SendChatMessage(std::string message) = 0;
    virtual Task<> ReportMessage(std::shared_ptr<ChatMessage> message) = 0;
};

class IChatChannel : public Object, public IChatReceiver, public IChatSender {
public:
    virtual ChatChannelScope Scope() const = 0;
    virtual std::string ChatChannelDisplayName() const = 0;
    virtual RealtimeConnectionState ConnectionState() const = 0;
};
