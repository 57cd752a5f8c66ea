#include "engine/controls/ScrollRect.h"

#include <algorithm>

#include "engine/core/Time.h"

REGISTER_TYPE(ScrollRect);

RectTransform& ScrollRect::View() const { return Viewport ? *Viewport : RectTransform::Of(*this); }

// The content's edges, seen from the viewport's lower left corner.
Rect ScrollRect::ContentInView() const {
    if (!Content) return {};
    Rect area = Content->RectIn(View());
    const Rect view = View().GetRect();
    area.x -= view.x, area.y -= view.y;
    return area;
}

// By how much the content would leave the viewport open at an end, after it moved so far.
Vec2 ScrollRect::Overshoot(Vec2 move) const {
    const Rect content = ContentInView();
    const Vec2 view = View().Size();
    Vec2 beyond{0};
    for (int axis = 0; axis < 2; ++axis) {
        if (!(axis == 0 ? Horizontal : Vertical)) continue;
        const float low = content.Min()[axis] + move[axis], high = content.Max()[axis] + move[axis];
        // One that is smaller than the viewport stays at the left, or at the top.
        const bool isSmaller = content.Size()[axis] <= view[axis];
        if (isSmaller)
            beyond[axis] = axis == 0 ? low : high - view[axis];
        else if (low > 0)
            beyond[axis] = low;
        else if (high < view[axis])
            beyond[axis] = high - view[axis];
    }
    return beyond;
}

Vec2 ScrollRect::NormalisedPosition() const {
    const Rect content = ContentInView();
    const Vec2 view = View().Size();
    Vec2 position{0};
    for (int axis = 0; axis < 2; ++axis) {
        const float hidden = content.Size()[axis] - view[axis];
        if (hidden > 0.01f) position[axis] = -content.Min()[axis] / hidden;
    }
    return position;
}

static void MoveContent(const ScrollRect& scroll, const Rect& content, int axis, float position) {
    const float hidden = content.Size()[axis] - scroll.View().Size()[axis];
    if (!scroll.Content || hidden <= 0.01f) return;
    Vec2 place = scroll.Content->AnchoredPosition();
    place[axis] += -position * hidden - content.Min()[axis];
    scroll.Content->SetAnchoredPosition(place);
}
void ScrollRect::SetHorizontalNormalisedPosition(float position) { MoveContent(*this, ContentInView(), 0, position); }
void ScrollRect::SetVerticalNormalisedPosition(float position) { MoveContent(*this, ContentInView(), 1, position); }

// With some of what follows it, so that one sees that the list goes on.
void ScrollRect::Reveal(const RectTransform& part) {
    if (!Content || !part.Owner().IsChildOf(Content->Owner())) return;
    const Rect view = View().GetRect(), area = part.RectIn(View());
    StopMovement();
    for (int axis = 0; axis < 2; ++axis) {
        if (!(axis == 0 ? Horizontal : Vertical)) continue;
        const float margin = std::clamp((view.Size()[axis] - area.Size()[axis]) / 2, 0.0f, 64.0f);
        const float before = view.Min()[axis] - area.Min()[axis] + margin;
        const float after = view.Max()[axis] - area.Max()[axis] - margin;
        _wayLeft[axis] = before > 0 ? before : std::min(after, 0.0f);
    }
    _wayLeft -= Overshoot(_wayLeft);
}

bool ScrollRect::Step(Vec2 direction) {
    constexpr float share = 0.3f;
    Vec2 way = _wayLeft - direction * View().Size() * share;
    if (!Horizontal) way.x = 0;
    if (!Vertical) way.y = 0;
    way -= Overshoot(way);
    if (glm::distance(way, _wayLeft) < 1) return false;
    StopMovement();
    _wayLeft = way;
    return true;
}

void ScrollRect::OnInitializePotentialDrag(PointerEvent& pointer) {
    if (!pointer.IsKey()) StopMovement();  // a finger holds the list still, a key does not
}

void ScrollRect::OnBeginDrag(PointerEvent& pointer) {
    const auto point = View().ScreenToLocal(pointer.position);
    if (!point || !Content || !IsActiveAndEnabled()) return;
    _dragStart = *point;
    _contentStart = Content->AnchoredPosition();
    _isDragging = true;
}

void ScrollRect::OnDrag(PointerEvent& pointer) {
    const auto point = View().ScreenToLocal(pointer.position);
    if (!_isDragging || !point || !Content) return;
    Vec2 place = Content->AnchoredPosition();
    const Vec2 wanted = _contentStart + *point - _dragStart;
    if (Horizontal) place.x = wanted.x;
    if (Vertical) place.y = wanted.y;
    // Beyond its ends it follows more and more slowly.
    const Vec2 beyond = Overshoot(place - Content->AnchoredPosition()), view = View().Size();
    for (int axis = 0; axis < 2; ++axis) {
        if (beyond[axis] == 0 || view[axis] <= 0) continue;
        const float stretched = (1 - 1 / (std::abs(beyond[axis]) * 0.55f / view[axis] + 1)) * view[axis];
        place[axis] += (Elasticity > 0 ? std::copysign(stretched, beyond[axis]) : 0) - beyond[axis];
    }
    Content->SetAnchoredPosition(place);
}

void ScrollRect::OnEndDrag(PointerEvent&) { _isDragging = false; }

void ScrollRect::OnScroll(PointerEvent& pointer) {
    if (!Content || !IsActiveAndEnabled()) return;
    Vec2 steps = pointer.scroll * Vec2{-1, -1};
    if (!Vertical && Horizontal && steps.x == 0) steps = {-steps.y, 0};
    if (!Horizontal) steps.x = 0;
    if (!Vertical) steps.y = 0;
    const Vec2 move = steps * ScrollSensitivity;
    Content->SetAnchoredPosition(Content->AnchoredPosition() + move - Overshoot(move));
    StopMovement();
}

void ScrollRect::LateUpdate() {
    if (!Content) return;
    const float seconds = Time::UnscaledDeltaTime();
    const Vec2 before = Content->AnchoredPosition();
    if (!_isDragging && seconds > 0) {
        const Vec2 beyond = Overshoot(Vec2{0});
        Vec2 place = before;
        const Vec2 step = glm::length(_wayLeft) < 1 ? _wayLeft : _wayLeft * (1 - std::exp(-seconds / 0.06f));
        _wayLeft -= step;
        place += step;
        for (int axis = 0; axis < 2; ++axis) {
            if (std::abs(beyond[axis]) > 0.01f) {
                // Back to the end, or onto it at once where nothing gives.
                const float back = Elasticity > 0 ? 1 - std::exp(-seconds / Elasticity) : 1;
                place[axis] -= std::abs(beyond[axis]) < 0.5f ? beyond[axis] : beyond[axis] * back;
                _velocity[axis] = 0;
            } else if (_velocity[axis] != 0) {
                _velocity[axis] *= std::pow(DecelerationRate, seconds);
                if (std::abs(_velocity[axis]) < 1) _velocity[axis] = 0;
                place[axis] += _velocity[axis] * seconds;
            }
        }
        Content->SetAnchoredPosition(place);
    }
    if (_isDragging && seconds > 0) {
        const Vec2 speed = (before - _lastContent) / seconds;
        _velocity = glm::mix(_velocity, speed, 1 - std::exp(-seconds * 10));
    }
    _lastContent = Content->AnchoredPosition();
    if (const Vec2 value = NormalisedPosition(); value != _lastValue) {
        _lastValue = value;
        OnValueChanged.Raise(value);
    }
}

void ScrollRect::OnDisable() {
    _isDragging = false;
    StopMovement();
}
