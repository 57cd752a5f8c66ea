// While the chat is closed: a button that opens it, and the newest message beside it. Where a screen is full of
// controls they are away.
#pragma once
#include "realtime/chat/ChatMessageBubble.h"
#include "realtime/chat/DraggableBubble.h"
#include "ui/HotKey.h"
#include "ui/IntroOutroAnimationState.h"

class ChatBubbleScreen final : public Component {
public:
    Event<>& OpenClick() const { return _openButton->OnClick; }
    void SetVisibility(bool visible) { _isWanted = visible; }
    void BindChannelForChatBubbles(const Ref<IChatChannel>& channel);
    void UnbindChannelForChatBubbles(const Ref<IChatChannel>& channel);

    void Awake() override { _showHide.InitToState(false); }
    void Update() override;
    FIELDS(ChatBubbleScreen, _messageBubbleTemplate, _showHide, _openButton, _key)

private:
    void OnChatEntryGenerated(ChatChannelScope scope, const ChatEntryRef& entry);

    Ref<ChatMessageBubble> _messageBubbleTemplate;
    IntroOutroAnimationState _showHide;
    Ref<DraggableBubble> _openButton;
    Ref<HotKey> _key;

    bool _isWanted = false;
    Ref<ChatMessageBubble> _chatMessageBubble;
    std::vector<std::pair<Ref<IChatChannel>, Subscription>> _channels;
};
