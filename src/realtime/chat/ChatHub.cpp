#include "realtime/ChatHub.h"

#include "app/links/InboundLinkManager.h"
#include "app/links/QvrLinkvane.h"
#include "cars/WhatCarsAsk.h"
#include "engine/assets/Template.h"
#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "foundation/TextFormat.h"
#include "foundation/ui/UiUtilities.h"
#include "gamedata/GameDatabase.h"
#include "realtime/chat/ChatBubbleScreen.h"
#include "realtime/chat/ChatHubControls.h"
#include "shell/Openers.h"
#include "shell/UiHelper.h"
#include "ui/CommonTemplates.h"
#include "ui/GlobalBack.h"

REGISTER_TYPE(ChatHub);

static const bool IsKnown = [] {
    const auto tell = [](void (*what)(ChatHub&)) {
        return [what] {
            if (auto* hub = ChatHub::Instance()) what(*hub);
        };
    };
    Openers::All().OpenChat = tell([](ChatHub& hub) { hub.Open(); });
    Openers::All().CloseChat = tell([](ChatHub& hub) { hub.Close(); });
    WhatCarsAsk::All().IsChatHubOpen = [] { return ChatHub::Instance() && ChatHub::Instance()->IsOpen(); };
    return true;
}();

template<class T>
static T& InstantiateForSession(const std::string& key) {
    T& overlay = InstantiateAsset<T>(key);
    overlay.Owner().KeepAcrossScenes();
    return overlay;
}

Scope ChatHub::InstantiateScope(const Ref<SessionClients>& sessionClients) {
    auto& hub = InstantiateForSession<ChatHub>(CommonTemplates::Ui().ChatHub.Key);
    _instance = &hub;
    hub.Setup(sessionClients);
    return DisposeAtEnd(hub);
}

void ChatHub::Setup(const Ref<SessionClients>& sessionClients) {
    _sessionClients = sessionClients;
    auto& bubble = InstantiateForSession<ChatBubbleScreen>(CommonTemplates::Ui().ChatBubbleScreen.Key);
    bubble.OpenClick().Add(this, [this] { Open(); });
    _chatBubbleScreenInstance = &bubble;
    Owner().SetActive(false);
    _closeButton->OnClick().Add(this, [this] { Close(); });
    _inputField->SendClick.Add(this, [this](const std::string& text) { SendMessageToActiveChannel(text); });
}

void ChatHub::Open(const Ref<IChatChannel>& chatChannelSelected) {
    if (std::exchange(_open, true)) return;
    if (chatChannelSelected) SetActiveChannel(chatChannelSelected);
    _outroAnimation->Kill();
    Owner().SetActive(true);
    _introAnimation->Play();
    _backHandler = GlobalBack::BackHandlerScope([this] { return _open; }, [this] { Close(); });
    OnOpen();
    RefreshBubble();
}

void ChatHub::Close() {
    if (!std::exchange(_open, false)) return;
    _backHandler = {};
    _introAnimation->Kill();
    _outroAnimation->Play([this] { Owner().SetActive(false); });
    OnClose();
    RefreshBubble();
}

void ChatHub::SendMessageToActiveChannel(const std::string& message) {
    if (!_activeChatChannel || StringUtility::IsBlank(message)) return;
    Send(_activeChatChannel, message).Forget();
}

Task<> ChatHub::Send(Ref<IChatChannel> channel, std::string message) {
    if (co_await channel->SendChatMessage(message)) co_return;
    if (const auto display = DisplayOf(channel); display != _channelDisplays.end()) display->Lost.push_back(message);
}

// What got lost comes back, to be sent again.
void ChatHub::Update() {
    const auto display = DisplayOf(_activeChatChannel);
    if (display == _channelDisplays.end() || display->Lost.empty()) return;
    if (_inputField->TakeBack(display->Lost.front())) display->Lost.pop_front();
}

// ------------------------------------------------------------------------------------------------------------ channels

void ChatHub::ChatHubChannelDisplay::CleanUp() const {
    if (Toggle) Destroy(&Toggle->Owner());
    if (ChatFeed) Destroy(&ChatFeed->Owner());
}

std::vector<ChatHub::ChatHubChannelDisplay>::iterator ChatHub::DisplayOf(const Ref<IChatChannel>& channel) {
    return std::ranges::find(_channelDisplays, channel, &ChatHubChannelDisplay::ChatChannel);
}

void ChatHub::SetActiveChannel(const Ref<IChatChannel>& channel) {
    _activeChatChannel = channel;
    _inputField->ShowReaders(channel);
    for (const auto& display : _channelDisplays) {
        const bool isActive = display.ChatChannel == channel;
        display.Toggle->SetState(isActive);
        display.ChatFeed->Owner().SetActive(isActive);
        if (isActive)
            UiUtilities::CentreOn(*display.Toggle->Owner().GetInParents<ScrollRect>(), *display.Toggle,
                                  CentrePoint::Centre, false, DestroyToken());
    }
}

Scope ChatHub::AddChannelScope(const Ref<IChatChannel>& chatChannel, bool messagesShowOnBubble,
                               bool suppressUserJoinLeftMessages) {
    if (!_instance) return {};
    _instance->AddChannel(chatChannel, messagesShowOnBubble, suppressUserJoinLeftMessages);
    return Scope([hub = _instance, chatChannel] {
        if (hub) hub->RemoveChannel(chatChannel);
    });
}

void ChatHub::SetUpFeed(ChatFeed& feed, const Ref<IChatChannel>& channel) {
    feed.Owner().SetActive(bool(channel));
    if (!channel) return;
    feed.Setup(channel);
    feed.OnOpen.Add(&feed, [channel] {
        if (_instance) _instance->Open(channel);
    });
}

void ChatHub::AddChannel(const Ref<IChatChannel>& channel, bool messagesShowOnBubble,
                         bool suppressUserJoinLeftMessages) {
    if (DisplayOf(channel) != _channelDisplays.end())
        return D::Warn("Trying to add channel " + channel->ChatChannelDisplayName() +
                       " to chat hub, but it is already in the hub.");
    if (messagesShowOnBubble) _chatBubbleScreenInstance->BindChannelForChatBubbles(channel);
    auto& toggle = InstancingStage::InstantiateUiTemplate<ChatChannelToggle>(*_chatChannelToggleTemplate,
                                                                             [&](auto& copy) { copy.Setup(channel); });
    auto& feed = InstancingStage::InstantiateUiTemplate<ChatFeed>(*_chatFeedTemplate, [&](auto& copy) {
        copy.SetShowUserJoinLeftMessages(!suppressUserJoinLeftMessages);
        copy.Setup(channel);
    });
    _channelDisplays.push_back({channel, &toggle, &feed});
    toggle.OnClick().Add(this, [this, channel] { SetActiveChannel(channel); });
    feed.OnLinkClick.Add(this, [this](const std::string& link) { OpenLink(link).Forget(); });
    feed.OnReportClick.Add(this, [channel](const auto& message) { channel->ReportMessage(message).Forget(); });
    SetActiveChannel(channel);
    RefreshBubble();
}

void ChatHub::RemoveChannel(const Ref<IChatChannel>& channel) {
    const auto display = DisplayOf(channel);
    if (display == _channelDisplays.end())
        return D::Warn("Trying to remove channel from chat hub, but it isn't in the hub.");
    _chatBubbleScreenInstance->UnbindChannelForChatBubbles(channel);
    display->CleanUp();
    _channelDisplays.erase(display);
    if (_activeChatChannel == channel)
        SetActiveChannel(_channelDisplays.empty() ? nullptr : _channelDisplays.front().ChatChannel);
    RefreshBubble();
}

Task<> ChatHub::OpenLink(std::string link) {
    if (InboundLinkManager::TryHandleInboundLink(link)) co_return;
    const bool wants =
        co_await UiHelper::RequestConfirmation({.Title = TextOf(_linkOpenWarning.Title),
                                                .Body = FormatText(TextOf(_linkOpenWarning.Body), Label::Literal(link)),
                                                .Ok = TextOf(GameDatabase::First<CommonLocalization>().YesButton)},
                                               UiHelper::Safe::Cancel, DestroyToken());
    if (wants) QvrLinkvane::Open(link).Forget();
}

// -------------------------------------------------------------------------------------------------------------- bubble

Scope ChatHub::BubbleScope(bool show) {
    if (!_instance) return {};
    const auto request = std::make_shared<const BubbleChangeRequest>(show);
    _instance->_bubbleChangeRequests.push_back(request);
    _instance->RefreshBubble();
    return Scope([hub = _instance, request] {
        if (hub && std::erase(hub->_bubbleChangeRequests, request)) hub->RefreshBubble();
    });
}

void ChatHub::RefreshBubble() const {
    if (!_chatBubbleScreenInstance) return;
    const bool isWanted = !_bubbleChangeRequests.empty() && _bubbleChangeRequests.back()->Show;
    _chatBubbleScreenInstance->SetVisibility(_sessionClients->RealtimeEnabled() && !_channelDisplays.empty() &&
                                             isWanted && !_open);
}

void ChatHub::PreDisposeDestroy() {
    while (!_channelDisplays.empty()) RemoveChannel(_channelDisplays.back().ChatChannel);
    _bubbleChangeRequests.clear();
    if (_chatBubbleScreenInstance) Destroy(&_chatBubbleScreenInstance->Owner());
}
