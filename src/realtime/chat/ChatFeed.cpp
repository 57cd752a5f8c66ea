#include "realtime/ChatFeed.h"

#include "engine/core/DynamicTypeName.h"
#include "engine/core/Waits.h"
#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "foundation/MathUtility.h"
#include "foundation/TextFormat.h"
#include "realtime/chat/ChatDisplays.h"

REGISTER_TYPE(ChatFeed);

void ChatFeed::Awake() {
    if (_openButton) _openButton->OnClick.Add(this, [this] { OnOpen(); });
}

void ChatFeed::Setup(const Ref<IChatChannel>& chatChannel) {
    _chatChannel = chatChannel;
    if (_chatChannel->ConnectionState() == RealtimeConnectionState::Disabled) return Owner().SetActive(false);
    _chatChannel->OnChatEntryGenerated.Add(this, [this](auto, const auto& entry) { OnChatEntryGenerated(entry); });
    const auto showCount = [this](int count) {
        if (_chatUserCountText) _chatUserCountText->SetText(FormatText("{0:N0}", count));
    };
    _chatChannel->OnChatUserCountUpdated.Add(this, showCount);
    showCount(_chatChannel->GetChatUserCount());
}

// ---------------------------------------------------------------------------------------------------------------- rows

void ChatFeed::OnChatEntryGenerated(const ChatEntryRef& entry) {
    using enum SystemMessageType;
    if (const auto message = std::dynamic_pointer_cast<ChatMessage>(entry)) {
        if (_showChatMessages) AddRow(_chatMessageTemplate, message);
    } else if (const auto notice = std::dynamic_pointer_cast<SystemMessage>(entry)) {
        const auto type = notice->Type;
        const bool isAboutUsers = type == UserJoined || type == UserLeft;
        const bool isError = type == SendErrorRateLimited || type == SendError || type == SendErrorBanned;
        if ((_showUserJoinLeftMessages || !isAboutUsers) && (_showSendErrorMessages || !isError))
            AddRow(_systemMessageTemplate, notice);
    } else if (const auto result = std::dynamic_pointer_cast<LobbyJoinResultTypeMessage>(entry)) {
        const bool isSuccess = result->ResultType == LobbyJoinResultType::Success;
        if (isSuccess ? _showLobbyJoinSuccessMessages : _showLobbyJoinFailureMessages)
            AddRow(_lobbyJoinResultTypeMessageTemplate, result);
    } else {
        D::Error("Unhandled chat entry type: " + DynamicTypeNameOf(*entry));
    }
}

template<class Row, class Entry>
void ChatFeed::AddRow(const Ref<Row>& original, const std::shared_ptr<Entry>& entry) {
    InstancingStage::InstantiateUiTemplate<Row>(*original, [&](Row& row) {
        _chatDisplays.emplace_back(&row);
        if constexpr (std::is_same_v<Row, ChatMessageDisplay>) Prepare(row);
        row.Setup(entry);
        FadeAndDestroy(&row).Forget();
    });
    if (!Owner().ActiveInHierarchy()) Cull();
}

void ChatFeed::Prepare(ChatMessageDisplay& row) {
    row.OnLinkClick.Add(this, [this](const std::string& link) { OnLinkClick(link); });
    row.OnReportClick.Add(this, [this](const auto& message) { OnReportClick(message); });
    row.OnWantsToChangeExpandState.Add(this, [this, row = Ref(&row)](bool wanted) { ExpandAlone(*row, wanted); });
}

void ChatFeed::ExpandAlone(const ChatMessageDisplay& asking, bool wanted) {
    for (const auto& display : _chatDisplays)
        if (auto* row = dynamic_cast<ChatMessageDisplay*>(display.Get()))
            row->SetExpanded(wanted && row == &asking, true);
}

Task<> ChatFeed::FadeAndDestroy(Ref<BaseChatDisplay> row) {
    if (!_fadeChatEntries) co_return;
    const auto ct = DestroyToken();
    co_await Delay(_chatEntryDisplayTime, Clock::Scaled, ct);
    while (row && row->Visibility() > 0) {
        row->SetVisibility(
            MathUtility::MoveTowards(row->Visibility(), 0, Time::SmoothDeltaTime() / _chatEntryFadeTime));
        co_await NextFrame(ct);
    }
    if (!row) co_return;
    std::erase(_chatDisplays, row);
    Destroy(&row->Owner());
}

// --------------------------------------------------------------------------------------------------------- every frame

void ChatFeed::Update() {
    std::erase_if(_chatDisplays, [](const auto& row) { return !row; });
    if (_noMessagesNotice) _noMessagesNotice->SetActive(_chatDisplays.empty());
    if (!_chatChannel) return;
    const bool isOpen = _chatChannel->ConnectionState() == RealtimeConnectionState::Open;
    _hasEverBeenConnected |= isOpen;
    if (_hasEverBeenConnected && !isOpen && _showConnectivityMessages) {
        if (!_connectivityMessageInstance)
            _connectivityMessageInstance = &InstancingStage::InstantiateUiTemplate<ConnectivityMessageDisplay>(
                *_connectivityMessageTemplate, [this](auto& row) { row.Setup(_chatChannel); });
    } else if (const auto row = std::exchange(_connectivityMessageInstance, {})) {
        if (!_fadeChatEntries) _chatDisplays.emplace_back(row.Get());  // a line like others from now on
        FadeAndDestroy(row.Get()).Forget();
    }
}

void ChatFeed::OnDisable() { Cull(); }

// Nobody sees it now. The chat stays open for hours, and hundreds write.
void ChatFeed::Cull() {
    if (!_cullChatEntriesOnDisable) return;
    std::erase_if(_chatDisplays, [](const auto& row) { return !row; });
    while (int(_chatDisplays.size()) > _maxChatEntries) {
        Destroy(&_chatDisplays.front()->Owner());
        _chatDisplays.erase(_chatDisplays.begin());
    }
}
