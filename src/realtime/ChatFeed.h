// The lines of one channel as they come: over a drive, at the dealer, in the chat itself. It shows and asks, but sends
// nothing: whoever placed it listens.
//
// Its rows are copies of the originals that lie inactive in its list.
#pragma once
#include "engine/scene/SceneObject.h"
#include "realtime/IChatChannel.h"

class BaseChatDisplay;
class Button;
class ChatMessageDisplay;
class ConnectivityMessageDisplay;
class Label;
class LobbyJoinResultTypeMessageDisplay;
class SystemMessageDisplay;

class ChatFeed final : public Component {
public:
    Event<> OnOpen;
    Event<std::string> OnLinkClick;
    Event<std::shared_ptr<ChatMessage>> OnReportClick;

    void Setup(const Ref<IChatChannel>& chatChannel);  // once
    bool ShowUserJoinLeftMessages() const { return _showUserJoinLeftMessages; }
    void SetShowUserJoinLeftMessages(bool shows) { _showUserJoinLeftMessages = shows; }

    void Awake() override;
    void Update() override;
    void OnDisable() override;
    FIELDS(ChatFeed, _chatMessageTemplate, _systemMessageTemplate, _lobbyJoinResultTypeMessageTemplate,
           _connectivityMessageTemplate, _noMessagesNotice, _openButton, _chatUserCountText, _showChatMessages,
           _showUserJoinLeftMessages, _showSendErrorMessages, _showConnectivityMessages, _showLobbyJoinSuccessMessages,
           _showLobbyJoinFailureMessages, _cullChatEntriesOnDisable, _maxChatEntries, _fadeChatEntries,
           _chatEntryDisplayTime, _chatEntryFadeTime)

private:
    void OnChatEntryGenerated(const ChatEntryRef& entry);
    template<class Row, class Entry>
    void AddRow(const Ref<Row>& original, const std::shared_ptr<Entry>& entry);
    void Prepare(ChatMessageDisplay& row);
    void ExpandAlone(const ChatMessageDisplay& asking, bool wanted);
    Task<> FadeAndDestroy(Ref<BaseChatDisplay> row);
    void Cull();

    Ref<ChatMessageDisplay> _chatMessageTemplate;
    Ref<SystemMessageDisplay> _systemMessageTemplate;
    Ref<LobbyJoinResultTypeMessageDisplay> _lobbyJoinResultTypeMessageTemplate;
    Ref<ConnectivityMessageDisplay> _connectivityMessageTemplate;
    Ref<SceneObject> _noMessagesNotice;  // these three may be missing
    Ref<Button> _openButton;
    Ref<Label> _chatUserCountText;
    bool _showChatMessages = true, _showUserJoinLeftMessages = true, _showSendErrorMessages = true,
         _showConnectivityMessages = true, _showLobbyJoinSuccessMessages = true, _showLobbyJoinFailureMessages = true;
    bool _cullChatEntriesOnDisable = true;
    int _maxChatEntries = 100;
    bool _fadeChatEntries = true;
    float _chatEntryDisplayTime = 3, _chatEntryFadeTime = 3;  // seconds

    std::vector<Ref<BaseChatDisplay>> _chatDisplays;  // the oldest first
    Ref<ConnectivityMessageDisplay> _connectivityMessageInstance;
    Ref<IChatChannel> _chatChannel;
    bool _hasEverBeenConnected = false;
};
