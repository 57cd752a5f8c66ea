// The one chat of a session. It opens over any screen and has a tab and a feed for each channel that flows add to it;
// while it is closed, a button and the newest message may lie over the screen.
//
//   const auto channel = ChatHub::AddChannelScope(&lobby, true, false);
//   const auto bubble = ChatHub::HideBubbleScope();       the newest wish that is held counts
//
// What is static here does nothing where there is no chat.
#pragma once
#include <deque>

#include "foundation/DestroyOnDispose.h"
#include "realtime/ChatFeed.h"
#include "realtime/SessionClients.h"
#include "ui/Dialog.h"

class ChatBubbleScreen;
class ChatChannelToggle;
class ChatHubInputField;

class ChatHub final : public Component, public IRuntimeDestroyOnDispose {
public:
    // Kept across scenes until the scope ends.
    static Scope InstantiateScope(const Ref<SessionClients>& sessionClients);
    static ChatHub* Instance() { return _instance.Get(); }  // none outside of sessions
    Event<> OnOpen, OnClose;

    void Setup(const Ref<SessionClients>& sessionClients);
    void Open(const Ref<IChatChannel>& chatChannelSelected = {});
    void Close();
    bool IsOpen() const { return _open; }

    static Scope AddChannelScope(const Ref<IChatChannel>& chatChannel, bool messagesShowOnBubble,
                                 bool suppressUserJoinLeftMessages);
    // Shows a channel in a feed whose button opens the chat there.
    static void SetUpFeed(ChatFeed& feed, const Ref<IChatChannel>& channel);
    static Scope ShowBubbleScope() { return BubbleScope(true); }
    static Scope HideBubbleScope() { return BubbleScope(false); }
    void SendMessageToActiveChannel(const std::string& message);

    void Update() override;
    void PreDisposeDestroy() override;
    FIELDS(ChatHub, _introAnimation, _outroAnimation, _chatChannelToggleTemplate, _chatFeedTemplate, _inputField,
           _closeButton, _linkOpenWarning)

private:
    struct ChatHubChannelDisplay {
        Ref<IChatChannel> ChatChannel;
        Ref<ChatChannelToggle> Toggle;
        Ref<::ChatFeed> ChatFeed;
        std::deque<std::string> Lost{};  // what the player wrote here and nobody got
        void CleanUp() const;
    };
    struct BubbleChangeRequest {
        bool Show;
    };
    static Scope BubbleScope(bool show);
    void AddChannel(const Ref<IChatChannel>& channel, bool messagesShowOnBubble, bool suppressUserJoinLeftMessages);
    void RemoveChannel(const Ref<IChatChannel>& channel);
    std::vector<ChatHubChannelDisplay>::iterator DisplayOf(const Ref<IChatChannel>& channel);
    void SetActiveChannel(const Ref<IChatChannel>& channel);
    void RefreshBubble() const;
    Task<> Send(Ref<IChatChannel> channel, std::string message);
    Task<> OpenLink(std::string link);

    static inline Ref<ChatHub> _instance;
    Ref<AnimationSequence> _introAnimation, _outroAnimation;
    Ref<ChatChannelToggle> _chatChannelToggleTemplate;
    Ref<ChatFeed> _chatFeedTemplate;
    Ref<ChatHubInputField> _inputField;
    Ref<QvrButton> _closeButton;
    DialogLocale _linkOpenWarning;  // {0} the link

    Ref<SessionClients> _sessionClients;
    bool _open = false;
    Ref<IChatChannel> _activeChatChannel;
    Ref<ChatBubbleScreen> _chatBubbleScreenInstance;
    std::vector<ChatHubChannelDisplay> _channelDisplays;
    std::vector<std::shared_ptr<const BubbleChangeRequest>> _bubbleChangeRequests;
    Scope _backHandler;
};
