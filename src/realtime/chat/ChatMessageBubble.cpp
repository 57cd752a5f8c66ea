#include "realtime/chat/ChatMessageBubble.h"

#include "app/GameplaySettings.h"
#include "engine/core/Waits.h"
#include "engine/input/Devices.h"
#include "foundation/VectorUtility.h"
#include "gamedata/GameDatabase.h"
#include "model/ChatSettings.h"

REGISTER_TYPE(ChatMessageBubble);

void ChatMessageBubble::Setup(const Ref<RectTransform>& chatBubbleAnchor, const ChatMessage& chatMessage,
                              ChatChannelScope scope) {
    _chatBubbleAnchor = chatBubbleAnchor;
    _activePointer = PointerAt(_chatBubbleAnchor->LocalToScreen(Vec2{0}));
    for (const auto& pointer : {_pointerTopRight, _pointerTopLeft, _pointerBottomRight, _pointerBottomLeft})
        pointer.Root->SetActive(pointer.Root == _activePointer.Root);

    const auto& settings = GameDatabase::First<ChatSettings>();
    _nameText->SetText(settings.PrepareUsernameForDisplay(chatMessage.Sender));
    _globalChatIcon->SetActive(scope == ChatChannelScope::Global);
    _localChatIcon->SetActive(scope == ChatChannelScope::Local);
    _messageText->SetText(
        settings.PrepareRawChatMessageForDisplay(chatMessage.Message, GameplaySettings::CensorChat()));
    PlayOut().Forget();
}

ChatMessageBubble::Pointer& ChatMessageBubble::PointerAt(Vec2 screenPoint) {
    const Vec2 middle = Vec2(Devices::ScreenSize()) * 0.5f;
    if (screenPoint.x > middle.x) return screenPoint.y > middle.y ? _pointerTopRight : _pointerBottomRight;
    return screenPoint.y > middle.y ? _pointerTopLeft : _pointerBottomLeft;
}

Task<> ChatMessageBubble::PlayOut() {
    PlayIntro();
    co_await Delay(_showTime, Clock::Scaled, DestroyToken());
    DestroyNow();
}

void ChatMessageBubble::DestroyNow() {
    if (!std::exchange(_destroying, true)) DisposeDestroyAsync(Ref(this)).Forget();
}

Vec3 ChatMessageBubble::TargetPosition() const {
    const Vec3 anchor = _chatBubbleAnchor->Owner().Position();
    return _destroying ? anchor : Owner().Position() + anchor - _activePointer.Anchor->Owner().Position();
}

void ChatMessageBubble::LateUpdate() {
    if (!_chatBubbleAnchor) return;
    Owner().SetPosition(
        VectorUtility::LerpOverTime(Owner().Position(), TargetPosition(), _movementSpeed, Time::DeltaTime()));
}
