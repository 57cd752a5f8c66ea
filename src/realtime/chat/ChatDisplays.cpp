/*
 * Turns the entries of a chat into text and colours: what people write, notices, results of
 * joining and the state of the connection. Each display gets its content through Setup, which has
 * to come first, as the message display then reads its message without asking whether there is
 * one. In that display press, Update and click share the state of the hold: a press starts it,
 * Update makes a long press of it, and the click ends it or is swallowed.
 */
#include "realtime/chat/ChatDisplays.h"

#include "app/GameplaySettings.h"
#include "engine/core/Time.h"
#include "engine/glyphs/TextLayout.h"
#include "foundation/ColorUtility.h"
#include "foundation/D.h"
#include "foundation/EnumUtility.h"
#include "foundation/MathUtility.h"
#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"
#include "model/ChatSettings.h"

REGISTER_TYPE(ChatMessageDisplay);
REGISTER_TYPE(SystemMessageDisplay);
REGISTER_TYPE(LobbyJoinResultTypeMessageDisplay);
REGISTER_TYPE(ConnectivityMessageDisplay);

static void Apply(const Ref<GraphicColorSet>& colours) {
    if (colours) colours->Apply();
}

// ------------------------------------------------------------------------------------------------------------ messages

void ChatMessageDisplay::Setup(const std::shared_ptr<ChatMessage>& chatMessage) {
    _chatMessage = chatMessage;
    if (_reportButton) _reportButton->OnClick().Add(this, [this] { OnReportClick(_chatMessage); });
    if (_expansionStateVisualiser) {
        // Starts fully faded out, so that ShowExpansion can fade it in from 0.
        _expansionStateVisualiser->SetAlpha(0);
        _expansionStateVisualiser->Owner().SetActive(false);
    }
    _chatMessage->OnDisplayStateChanged.Add(this, [this] { UpdateText(); });
    UpdateText();
}

void ChatMessageDisplay::UpdateText() {
    const auto& settings = GameDatabase::First<ChatSettings>();
    std::string text = "<b>" + settings.PrepareUsernameForDisplay(_chatMessage->Sender, _usernameColor) + "</b>" +
                       (_nameOnNewLine ? "\n" : "<space=1em>");
    const auto state = _chatMessage->DisplayState();
    if (state == ChatMessageDisplayState::Normal) {
        // The setting is read whenever the text is built, so a line already shown keeps its
        // wording until its state changes.
        text += settings.PrepareRawChatMessageForDisplay(_chatMessage->Message, GameplaySettings::CensorChat());
    } else {
        const bool isReported = state == ChatMessageDisplayState::Reported;
        text += fmt::format("<color=#{}>{}</color>", ColorUtility::ToHexRgb(_abnormalDisplayStateColor),
                            TextOf(isReported ? _messageReportedString : _messageDeletedString));
        // A message that is reported or deleted can't be long-pressed any more, so an expansion
        // still open is asked to close here.
        if (_expanded) OnWantsToChangeExpandState(false);
    }
    _text->SetText(text);
}

void ChatMessageDisplay::SetExpanded(bool expanded, bool ignoreIfLocalPlayer) {
    // With the flag the player's own message keeps its state, whether it was to expand or to
    // collapse.
    if (ignoreIfLocalPlayer && _chatMessage->Sender.LocalPlayer) return;
    _expanded = expanded;
    ShowVisibleWhenExpanded(expanded);
}

void ChatMessageDisplay::ShowVisibleWhenExpanded(bool isVisible) const {
    for (const auto& object : _visibleWhenExpanded) object->SetActive(isVisible);
}
void ChatMessageDisplay::OnDisable() { ShowVisibleWhenExpanded(false); }

void ChatMessageDisplay::OnPointerDown(PointerEvent& pointer) {
    // The event itself is kept, not a copy, because Update watches its dragging flag change during
    // the hold.
    _holdEventData = &pointer;
    // Without this reset a long press would swallow the clicks after it too.
    _holdEventRaised = false;
    _holdStartTime = Time::Now();
    if (_clickAnimation) _clickAnimation->Play();
}

void ChatMessageDisplay::Update() {
    // Comes before the return below, since fading out goes on after the hold has ended.
    ShowExpansion();
    if (!_holdEventData) return;
    // Dragging ends the hold, so moving the pointer for long doesn't expand the message.
    if (_holdEventData->dragging) {
        _holdEventData = {};
    } else if (Time::Now() - _holdStartTime > 0.5 && _chatMessage->DisplayState() == ChatMessageDisplayState::Normal) {
        D::Log("Chat Message Long Pressed!");
        _holdEventData = {};
        // Tells the click that follows on release to do nothing; it would otherwise ask to
        // collapse what was just expanded.
        _holdEventRaised = true;
        OnWantsToChangeExpandState(!_expanded);
    }
}

void ChatMessageDisplay::ShowExpansion() {
    if (!_expansionStateVisualiser) return;
    // The hint waits 0.1 seconds, so a short tap doesn't flash it. Pressed at 10.0, it starts to
    // fade in after 10.1 at 2 per second and is at about 0.8 when the long press counts, after
    // 10.5.
    const bool isHeld = _holdEventData && Time::Now() - _holdStartTime > 0.1;
    const float alpha = MathUtility::MoveTowards(_expansionStateVisualiser->Alpha(), _expanded || isHeld ? 1 : 0,
                                                 2 * Time::DeltaTime());
    _expansionStateVisualiser->SetAlpha(alpha);
    _expansionStateVisualiser->Owner().SetActive(alpha > 0);
}

// A key presses the whole message.
static std::string PressedLink(Label& text, const PointerEvent& pointer) {
    // A key has no position to look under, so the first link of the message is taken, or none.
    if (!pointer.IsKey()) return text.LinkAt(pointer.position);
    const auto& links = text.Layout().Text().links;
    return links.empty() ? "" : links.front();
}

void ChatMessageDisplay::OnPointerClick(PointerEvent& pointer) {
    if (_holdEventRaised) return;
    D::Log("Chat Message Clicked!");
    _holdEventData = {};
    const auto id = PressedLink(*_text, pointer);
    // A click beside any link asks to collapse the message.
    if (id.empty()) return OnWantsToChangeExpandState(false);
    // The text carries only an id; the address itself is in the library of the session.
    const auto link = ChatSettings::SessionLinkLibrary->Find(id);
    if (link.empty()) return;  // so old that nobody knows where it leads
    D::Log("Opening...: " + link);
    OnLinkClick(link);
}

// ------------------------------------------------------------------------------------------------------------- notices

void SystemMessageDisplay::Setup(const std::shared_ptr<SystemMessage>& systemMessage) {
    const bool isError = dynamic_cast<const SendErrorSystemMessage*>(systemMessage.get());
    const bool isRegular = dynamic_cast<const UserContextSystemMessage*>(systemMessage.get());
    // Notices of other classes keep the colours they have.
    if (isError || isRegular) Apply(isError ? _errorColorSet : _regularColorSet);
    _text->SetText(TextOfMessage(*systemMessage));
}

std::string SystemMessageDisplay::TextOfMessage(const SystemMessage& message) const {
    using enum SystemMessageType;
    // The class chooses the branch and Type the wording within it. A type that its branch doesn't
    // know falls through to the last line, which names it.
    if (const auto* about = dynamic_cast<const UserContextSystemMessage*>(&message)) {
        if (about->Type == UserJoined)
            return FormatText(TextOf(_userJoinedFormatted),
                              GameDatabase::First<ChatSettings>().PrepareUsernameForDisplay(about->User));
        if (about->Type == UserLeft)
            return FormatText(TextOf(_userLeftFormatted), Label::Literal(about->User.Username));
    } else if (const auto* ban = dynamic_cast<const SendErrorBannedMessage*>(&message)) {
        return FormatText(TextOf(_sendErrorBannedFormatted),
                          StringUtility::TimeSpanToDigitalString(ban->RemainingBanTime, true, true));
    } else if (dynamic_cast<const SendErrorSystemMessage*>(&message)) {
        if (message.Type == SendErrorRateLimited) return TextOf(_sendErrorRateLimited);
        if (message.Type == SendError) return TextOf(_sendErrorGeneric);
    }
    return FormatText(TextOf(_unknownMessageTypeFormatted), EnumUtility::NameOf(message.Type));
}

void LobbyJoinResultTypeMessageDisplay::Setup(const std::shared_ptr<LobbyJoinResultTypeMessage>& message) {
    using enum LobbyJoinResultType;
    const bool isPrivate = std::holds_alternative<ConnectWithLobbyCode>(message->ConnectionParams);
    // The order matters: a full lobby has its own text, every other failure, Unknown included, the
    // generic one, and only a success asks whether a code was used.
    _text->SetText(TextOf(message->ResultType == FailedLobbyFull ? _joinFailedLobbyFull
                          : message->ResultType != Success       ? _joinFailedGeneric
                          : isPrivate                            ? _successPrivateLobbyMessage
                                                                 : _successRandomLobbyMessage));
    Apply(message->ResultType == Success ? _regularColorSet : _errorColorSet);
}

void ConnectivityMessageDisplay::Setup(const Ref<IChatChannel>& chatChannel) {
    _chatChannel = chatChannel;
    Refresh();
}

// Once the channel was seen open, the display stays at connected: a later break of the connection
// doesn't bring the connecting view back. Without a channel nothing is touched.
void ConnectivityMessageDisplay::Refresh() {
    if (_lockedAsConnected || !_chatChannel) return;
    _lockedAsConnected = _chatChannel->ConnectionState() == RealtimeConnectionState::Open;
    _connectingRoot->SetActive(!_lockedAsConnected);
    _connectedRoot->SetActive(_lockedAsConnected);
}
