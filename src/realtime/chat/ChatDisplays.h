// The kinds of rows in a chat feed. What players wrote stays plain text in all of them.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "realtime/ChatEntries.h"
#include "ui/GraphicColorSet.h"
#include "ui/QvrButton.h"

class BaseChatDisplay : public Component {
public:
    float Visibility() const { return _canvasGroup->Alpha(); }
    void SetVisibility(float visibility) { _canvasGroup->SetAlpha(visibility); }
    FIELDS(BaseChatDisplay, _canvasGroup)

private:
    Ref<CanvasGroup> _canvasGroup;
};

// A message of a player. Held down, it opens and can be reported.
class ChatMessageDisplay final : public BaseChatDisplay,
                                 public IPointerDownHandler,
                                 public IPointerUpHandler,
                                 public IPointerClickHandler {
public:
    Event<std::string> OnLinkClick;
    Event<bool> OnWantsToChangeExpandState;
    Event<std::shared_ptr<ChatMessage>> OnReportClick;

    void Setup(const std::shared_ptr<ChatMessage>& chatMessage);
    void SetExpanded(bool expanded, bool ignoreIfLocalPlayer);

    void OnPointerDown(PointerEvent& pointer) override;
    void OnPointerUp(PointerEvent&) override {}
    void OnPointerClick(PointerEvent& pointer) override;
    void Update() override;
    void OnDisable() override;
    FIELDS_OF_DERIVED(ChatMessageDisplay, BaseChatDisplay, _text, _clickAnimation, _expansionStateVisualiser,
                      _visibleWhenExpanded, _reportButton, _usernameColor, _nameOnNewLine, _abnormalDisplayStateColor,
                      _messageDeletedString, _messageReportedString)

private:
    void UpdateText();
    void ShowExpansion();
    void ShowVisibleWhenExpanded(bool isVisible) const;

    Ref<Label> _text;
    Ref<AnimationSequence> _clickAnimation;
    Ref<CanvasGroup> _expansionStateVisualiser;
    std::vector<Ref<SceneObject>> _visibleWhenExpanded;
    Ref<QvrButton> _reportButton;
    Colour _usernameColor;
    bool _nameOnNewLine = false;
    Colour _abnormalDisplayStateColor;
    Ref<LocalizedString> _messageDeletedString, _messageReportedString;

    std::shared_ptr<ChatMessage> _chatMessage;
    double _holdStartTime = 0;
    bool _holdEventRaised = false;  // the press has become a long one
    Ref<PointerEvent> _holdEventData;
    bool _expanded = false;
};

class SystemMessageDisplay final : public BaseChatDisplay {
public:
    void Setup(const std::shared_ptr<SystemMessage>& systemMessage);
    FIELDS_OF_DERIVED(SystemMessageDisplay, BaseChatDisplay, _text, _unknownMessageTypeFormatted, _userJoinedFormatted,
                      _userLeftFormatted, _sendErrorGeneric, _sendErrorRateLimited, _sendErrorBannedFormatted,
                      _regularColorSet, _errorColorSet)

private:
    std::string TextOfMessage(const SystemMessage& message) const;

    Ref<Label> _text;
    Ref<LocalizedString> _unknownMessageTypeFormatted, _userJoinedFormatted, _userLeftFormatted, _sendErrorGeneric,
        _sendErrorRateLimited, _sendErrorBannedFormatted;
    Ref<GraphicColorSet> _regularColorSet, _errorColorSet;
};

class LobbyJoinResultTypeMessageDisplay final : public BaseChatDisplay {
public:
    void Setup(const std::shared_ptr<LobbyJoinResultTypeMessage>& message);
    FIELDS_OF_DERIVED(LobbyJoinResultTypeMessageDisplay, BaseChatDisplay, _text, _successRandomLobbyMessage,
                      _successPrivateLobbyMessage, _joinFailedGeneric, _joinFailedLobbyFull, _regularColorSet,
                      _errorColorSet)

private:
    Ref<Label> _text;
    Ref<LocalizedString> _successRandomLobbyMessage, _successPrivateLobbyMessage, _joinFailedGeneric,
        _joinFailedLobbyFull;
    Ref<GraphicColorSet> _regularColorSet, _errorColorSet;
};

// Stands while the connection is away, and says when it is back.
class ConnectivityMessageDisplay final : public BaseChatDisplay {
public:
    void Setup(const Ref<IChatChannel>& chatChannel);
    void Update() override { Refresh(); }
    FIELDS_OF_DERIVED(ConnectivityMessageDisplay, BaseChatDisplay, _connectingRoot, _connectedRoot)

private:
    void Refresh();

    Ref<SceneObject> _connectingRoot, _connectedRoot;
    bool _lockedAsConnected = false;
    Ref<IChatChannel> _chatChannel;
};
