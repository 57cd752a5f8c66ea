// The newest message, beside the chat's button for a few seconds. It opens towards the middle of the screen.
#pragma once
#include "engine/ui/Label.h"
#include "foundation/Seconds.h"
#include "realtime/IChatChannel.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrUiClickHandler.h"

class ChatMessageBubble final : public AnimatedScreen, public IQvrUiClickHandler {
public:
    struct Pointer {
        Ref<SceneObject> Root;
        Ref<RectTransform> Anchor;  // lies on what the bubble belongs to
        FIELDS(Pointer, Root, Anchor)
    };

    void Setup(const Ref<RectTransform>& chatBubbleAnchor, const ChatMessage& chatMessage, ChatChannelScope scope);
    void DestroyNow();  // plays it out first

    void OnQvrClick() override { DestroyNow(); }
    void LateUpdate() override;
    FIELDS_OF_DERIVED(ChatMessageBubble, AnimatedScreen, _showTime, _movementSpeed, _nameText, _messageText,
                      _globalChatIcon, _localChatIcon, _pointerTopRight, _pointerTopLeft, _pointerBottomRight,
                      _pointerBottomLeft)

private:
    Pointer& PointerAt(Vec2 screenPoint);
    Task<> PlayOut();
    Vec3 TargetPosition() const;

    Seconds _showTime = 3;
    float _movementSpeed = 1;  // share of the way, as an exponent a second
    Ref<Label> _nameText, _messageText;
    Ref<SceneObject> _globalChatIcon, _localChatIcon;
    Pointer _pointerTopRight, _pointerTopLeft, _pointerBottomRight, _pointerBottomLeft;  // by the place on the screen

    Pointer _activePointer;
    Ref<RectTransform> _chatBubbleAnchor;
    bool _destroying = false;
};
