/*
 * Shows the open button and a single message bubble over the screen while they are wanted. Update
 * turns the wish into the state of button and animation each frame. Entries of bound channels
 * arrive by subscription and are shown only while that animation state is showing.
 */
#include "realtime/chat/ChatBubbleScreen.h"

#include "app/GameplaySettings.h"
#include "app/navigation/IWorldMap.h"
#include "foundation/InstancingStage.h"

REGISTER_TYPE(ChatBubbleScreen);

void ChatBubbleScreen::Update() {
    _isWanted ? _openButton->GiveWay() : _openButton->Leave();
    _showHide.SetState(_isWanted && _openButton->HasRoom());
    _key->SetEnabled(!IWorldMap::Instance || !IWorldMap::Instance->IsOpen());  // the map has the keys for itself
}

void ChatBubbleScreen::BindChannelForChatBubbles(const Ref<IChatChannel>& channel) {
    _channels.emplace_back(channel, channel->OnChatEntryGenerated.Subscribe(
                                        [this](auto scope, const auto& entry) { OnChatEntryGenerated(scope, entry); }));
}
void ChatBubbleScreen::UnbindChannelForChatBubbles(const Ref<IChatChannel>& channel) {
    // The subscription lies in the same pair, so it goes with the channel.
    std::erase_if(_channels, [&](const auto& bound) { return bound.first == channel; });
}

void ChatBubbleScreen::OnChatEntryGenerated(ChatChannelScope scope, const ChatEntryRef& entry) {
    const auto* message = dynamic_cast<const ChatMessage*>(entry.get());
    const bool isMuted = scope == ChatChannelScope::Global && GameplaySettings::MuteGlobalChat();
    // What arrives now is dropped, not kept for later, and the bubble before it stays.
    if (!message || isMuted || !_showHide.Showing()) return;
    if (_chatMessageBubble) _chatMessageBubble->DestroyNow();
    _chatMessageBubble = &InstancingStage::InstantiateUiTemplate<ChatMessageBubble>(
        *_messageBubbleTemplate, [&](auto& bubble) { bubble.Setup(&_openButton->Rectangle(), *message, scope); });
}
