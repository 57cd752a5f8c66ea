// What the chat has besides its feeds: a tab for each channel, and the line that the player writes.
#pragma once
#include "engine/controls/InputField.h"
#include "model/ChatSettings.h"
#include "realtime/IChatChannel.h"
#include "ui/QvrButton.h"
#include "ui/QvrToggle.h"
#include "ui/QvrUiClickHandler.h"

class ChatChannelToggle final : public Component {
public:
    Event<>& OnClick() const { return _wrappedToggle->OnClick; }
    void Setup(const Ref<IChatChannel>& chatChannel);
    void SetState(bool on) { _wrappedToggle->SetState(on, false), _tab->SetSelected(on); }
    FIELDS(ChatChannelToggle, _wrappedToggle, _tab, _channelNameText, _chatUserCountText, _globalChatIcon,
           _localChatIcon)

private:
    Ref<QvrToggle> _wrappedToggle;
    Ref<QvrTab> _tab;  // its look
    Ref<Label> _channelNameText, _chatUserCountText;
    Ref<SceneObject> _globalChatIcon, _localChatIcon;
};

class ChatHubInputField final : public Component, public IQvrUiClickHandler {
public:
    Event<std::string> SendClick;
    Event<std::string>& OnValueChanged() const { return _wrappedField->OnValueChanged; }
    std::string Text() const { return _wrappedField ? _wrappedField->Text() : ""; }
    void SetText(const std::string& text);
    bool TakeBack(const std::string& text);                    // false while the player writes something else
    void ShowReaders(const Ref<IChatChannel>& channel) const;  // who will read it; none: nobody

    void OnQvrClick() override;
    void Awake() override;
    void Update() override;
    FIELDS(ChatHubInputField, _wrappedField, _sendButton, _globalChatIcon, _localChatIcon)

private:
    void Send();
    Task<> Clear();

    Ref<InputField> _wrappedField;
    Ref<QvrButton> _sendButton;
    Ref<SceneObject> _globalChatIcon, _localChatIcon;
    Ref<ChatSettings> _chatSettings;
};
