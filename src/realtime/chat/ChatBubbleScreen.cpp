#include "realtime/chat/ChatBubbleScreen.h"

#include "app/GameplaySettings.h"
#include "engine/core/Time.h"
#include "foundation/ComparisonUtility.h"
#include "foundation/InstancingStage.h"
#include "foundation/MathUtility.h"
#include "foundation/SpringUtility.h"

REGISTER_TYPE(DraggableBubble);
REGISTER_TYPE(ChatBubbleScreen);

// ------------------------------------------------------------------------------------------------------------- overlay

void ChatBubbleScreen::BindChannelForChatBubbles(const Ref<IChatChannel>& channel) {
    _channels.emplace_back(channel, channel->OnChatEntryGenerated.Subscribe(
                                        [this](auto scope, const auto& entry) { OnChatEntryGenerated(scope, entry); }));
}
void ChatBubbleScreen::UnbindChannelForChatBubbles(const Ref<IChatChannel>& channel) {
    std::erase_if(_channels, [&](const auto& bound) { return bound.first == channel; });
}

void ChatBubbleScreen::OnChatEntryGenerated(ChatChannelScope scope, const ChatEntryRef& entry) {
    const auto* message = dynamic_cast<const ChatMessage*>(entry.get());
    const bool isMuted = scope == ChatChannelScope::Global && GameplaySettings::MuteGlobalChat();
    if (!message || isMuted || !_showHide.Showing()) return;
    if (_chatMessageBubble) _chatMessageBubble->DestroyNow();
    _chatMessageBubble = &InstancingStage::InstantiateUiTemplate<ChatMessageBubble>(
        *_messageBubbleTemplate, [&](auto& bubble) { bubble.Setup(&_openButton->Rectangle(), *message, scope); });
}

// -------------------------------------------------------------------------------------------------------------- button

void DraggableBubble::OnBeginDrag(PointerEvent& pointer) {
    _dragEventData = &pointer;
    _dragDeltaLowPassFiltered = Vec3(pointer.delta, 0);
    _firstEngagedHasHappened = true;
    _timeStartedDragging = Time::UnscaledNow();
}

void DraggableBubble::OnEndDrag(PointerEvent&) {
    _dragEventData = {};
    const Vec2 flick = _dragDeltaLowPassFiltered, farthest = AllowedArea().Size();
    const Vec2 way = glm::clamp(_projectForwardOnReleaseMultiplier * flick, -farthest, farthest);
    if (std::abs(flick.x) > std::abs(flick.y)) _targetPosition.x += way.x;
    if (std::abs(flick.y) > std::abs(flick.x)) _targetPosition.y += way.y;
}

void DraggableBubble::OnPointerClick(PointerEvent&) {
    if (_dragEventData && Time::UnscaledNow() - _timeStartedDragging > 0.1) return;
    _dragEventData = {};
    OnClick();
}

// Where its middle may be, so that all of it stays inside.
Rect DraggableBubble::AllowedArea() const {
    const auto inside = _container->WorldCorners(), own = _rectTransform->WorldCorners();
    const Vec3 size = own[2] - own[0], least = inside[0] + size * 0.5f, room = inside[2] - inside[0] - size;
    return {least.x, least.y, room.x, room.y};
}

void DraggableBubble::Update() {
    const float deltaTime = Time::SmoothDeltaTime();
    if (!_firstEngagedHasHappened || deltaTime <= 0) return;
    const bool isDragged = bool(_dragEventData);
    if (isDragged)
        FollowPointer(deltaTime);
    else
        SnapToEdge();
    Vec3 position = Owner().Position();
    SpringUtility::Spring(position, _velocity, _targetPosition,
                          isDragged ? _dragSpeedDampeningRatioEngaged : _dragSpeedDampeningRatio,
                          isDragged ? _dragSpeedAngularFreqEngaged : _dragSpeedAngularFreq, deltaTime);
    Owner().SetPosition(position);
}

void DraggableBubble::FollowPointer(float deltaTime) {
    _targetPosition = Vec3(_dragEventData->position, 0);
    _dragDeltaLowPassFiltered +=
        (Vec3(_dragEventData->delta, 0) - _dragDeltaLowPassFiltered) * MathUtility::Clamp01(deltaTime * 10);
}

void DraggableBubble::SnapToEdge() {
    const Rect area = AllowedArea();
    Vec2 target = glm::clamp(Vec2(_targetPosition), area.Min(), area.Max());
    struct Edge {
        float distance;
        int axis;
        float place;
    };
    const Edge edges[] = {{area.Max().x - target.x, 0, area.Max().x},
                          {target.x - area.Min().x, 0, area.Min().x},
                          {area.Max().y - target.y, 1, area.Max().y},
                          {target.y - area.Min().y, 1, area.Min().y}};
    const float nearest = std::ranges::min(edges, {}, &Edge::distance).distance;
    const auto found = std::ranges::find_if(
        edges, [&](const auto& edge) { return ComparisonUtility::IsApproximately(edge.distance, nearest); });
    target[found->axis] = found->place;
    _targetPosition = Vec3(target, 0);
}
