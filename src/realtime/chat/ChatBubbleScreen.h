// While the chat is closed: a button that opens it, and the newest message beside it.
#pragma once
#include "realtime/chat/ChatMessageBubble.h"
#include "ui/IntroOutroAnimationState.h"

// A button that can be dragged and flicked anywhere in its container. It springs to the nearest edge.
class DraggableBubble final : public Component,
                              public IPointerDownHandler,
                              public IBeginDragHandler,
                              public IDragHandler,
                              public IEndDragHandler,
                              public IPointerUpHandler,
                              public IPointerClickHandler {
public:
    Event<> OnClick;
    RectTransform& Rectangle() const { return *_rectTransform; }

    void OnPointerDown(PointerEvent&) override {}
    void OnBeginDrag(PointerEvent& pointer) override;
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent&) override;
    void OnPointerUp(PointerEvent&) override {}
    void OnPointerClick(PointerEvent&) override;
    void Awake() override { _rectTransform = Owner().GetComponent<RectTransform>(); }
    void Update() override;
    FIELDS(DraggableBubble, _container, _dragSpeedDampeningRatio, _dragSpeedAngularFreq,
           _dragSpeedDampeningRatioEngaged, _dragSpeedAngularFreqEngaged, _projectForwardOnReleaseMultiplier)

private:
    Rect AllowedArea() const;
    void FollowPointer(float deltaTime);
    void SnapToEdge();

    Ref<RectTransform> _container;
    // Its spring, and the one while it is dragged.
    float _dragSpeedDampeningRatio = 1, _dragSpeedAngularFreq = 1, _dragSpeedDampeningRatioEngaged = 1,
          _dragSpeedAngularFreqEngaged = 1;
    Vec2 _projectForwardOnReleaseMultiplier{1};  // how far a flick throws it

    Ref<RectTransform> _rectTransform;
    Vec3 _velocity{0}, _targetPosition{0}, _dragDeltaLowPassFiltered{0};
    double _timeStartedDragging = 0;
    Ref<PointerEvent> _dragEventData;
    bool _firstEngagedHasHappened = false;  // until then it stays where the screen has put it
};

class ChatBubbleScreen final : public Component {
public:
    Event<>& OpenClick() const { return _openButton->OnClick; }
    void SetVisibility(bool visible) { _showHide.SetState(visible); }
    void BindChannelForChatBubbles(const Ref<IChatChannel>& channel);
    void UnbindChannelForChatBubbles(const Ref<IChatChannel>& channel);

    void Awake() override { _showHide.InitToState(false); }
    FIELDS(ChatBubbleScreen, _messageBubbleTemplate, _showHide, _openButton)

private:
    void OnChatEntryGenerated(ChatChannelScope scope, const ChatEntryRef& entry);

    Ref<ChatMessageBubble> _messageBubbleTemplate;
    IntroOutroAnimationState _showHide;
    Ref<DraggableBubble> _openButton;

    Ref<ChatMessageBubble> _chatMessageBubble;
    std::vector<std::pair<Ref<IChatChannel>, Subscription>> _channels;
};
