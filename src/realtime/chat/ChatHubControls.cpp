#include "realtime/chat/ChatHubControls.h"

#include "engine/core/Waits.h"
#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"
#include "ui/PlayersHand.h"

REGISTER_TYPE(ChatChannelToggle);
REGISTER_TYPE(ChatHubInputField);

void ChatChannelToggle::Setup(const Ref<IChatChannel>& chatChannel) {
    _channelNameText->SetText(Label::Literal(chatChannel->ChatChannelDisplayName()));
    _globalChatIcon->SetActive(chatChannel->Scope() == ChatChannelScope::Global);
    _localChatIcon->SetActive(chatChannel->Scope() == ChatChannelScope::Local);
    const auto showCount = [this](int count) { _chatUserCountText->SetText(FormatText("{0:N0}", count)); };
    chatChannel->OnChatUserCountUpdated.Add(this, showCount);
    showCount(chatChannel->GetChatUserCount());
}

void ChatHubInputField::Awake() {
    _chatSettings = &GameDatabase::First<ChatSettings>();
    _wrappedField->OnSubmitted.Add(this, [this](const auto&) { Send(); });
    _sendButton->OnClick().Add(this, [this] { Send(); });
    _wrappedField->OnValueChanged.Add(
        this, [this](const std::string& text) { SetText(_chatSettings->CleanChatMessageInput(text)); });
}

void ChatHubInputField::SetText(const std::string& text) {
    if (_wrappedField && _wrappedField->Text() != text) _wrappedField->SetText(text);
}

void ChatHubInputField::ShowReaders(const Ref<IChatChannel>& channel) const {
    _globalChatIcon->SetActive(channel && channel->Scope() == ChatChannelScope::Global);
    _localChatIcon->SetActive(channel && channel->Scope() == ChatChannelScope::Local);
}

void ChatHubInputField::Send() {
    SendClick(Text());
    Clear().Forget();
}

Task<> ChatHubInputField::Clear() {
    co_await NextFrame(DestroyToken());
    SetText("");
    if (PlayersHand::Holds() != Hand::Keyboard) _wrappedField->Deactivate();  // on a keyboard the next line follows
}

bool ChatHubInputField::TakeBack(const std::string& text) {
    if (!_wrappedField->TextWithComposition().empty()) return false;
    SetText(text);
    _wrappedField->MoveCaretToEnd();
    return true;
}

void ChatHubInputField::Update() {
    _sendButton->Owner().SetActive(!StringUtility::IsBlank(Text()) && !_wrappedField->IsFocused());
}

void ChatHubInputField::OnQvrClick() {
    _wrappedField->Activate();
    _wrappedField->MoveCaretToEnd();
}
