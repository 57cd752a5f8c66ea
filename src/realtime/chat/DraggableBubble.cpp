#include "realtime/chat/DraggableBubble.h"

#include "engine/controls/EventSystem.h"
#include "engine/core/Time.h"
#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"
#include "foundation/ComparisonUtility.h"
#include "foundation/MathUtility.h"
#include "foundation/SpringUtility.h"
#include "ui/FreePlaces.h"

REGISTER_TYPE(DraggableBubble);

// In a sixtieth of a second: a flick throws it as far on every screen.
static Vec3 WayOf(const PointerEvent& pointer) {
    return Vec3(pointer.delta, 0) * (float(Time::FixedStep) / std::max(Time::UnscaledDeltaTime(), 0.001f));
}

void DraggableBubble::OnBeginDrag(PointerEvent& pointer) {
    _dragEventData = &pointer;
    _dragDeltaLowPassFiltered = WayOf(pointer);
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
    const auto inside = _container->WorldCorners(), own = Rectangle().WorldCorners();
    const Vec3 size = own[2] - own[0], least = inside[0] + size * 0.5f, room = inside[2] - inside[0] - size;
    return {least.x, least.y, room.x, room.y};
}

void DraggableBubble::Update() {
    const float deltaTime = Time::SmoothDeltaTime();
    if (deltaTime <= 0) return;
    const bool isDragged = bool(_dragEventData);
    if (isDragged)
        FollowPointer(deltaTime);
    else if (_firstEngagedHasHappened)
        SnapToEdge();
    else
        _targetPosition = Vec3(Home(), 0);
    if (_state == State::Resized && !isDragged) return Stand();
    Vec3 position = Owner().Position();
    SpringUtility::Spring(position, _velocity, _targetPosition + Vec3(isDragged ? Vec2{0} : _way.value_or(Vec2{0}), 0),
                          isDragged ? _dragSpeedDampeningRatioEngaged : _dragSpeedDampeningRatio,
                          isDragged ? _dragSpeedAngularFreqEngaged : _dragSpeedAngularFreq, deltaTime);
    Owner().SetPosition(position);
}

void DraggableBubble::Stand() {
    Owner().SetPosition(_targetPosition + Vec3(_way.value_or(Vec2{0}), 0));
    _velocity = {};
}

void DraggableBubble::FollowPointer(float deltaTime) {
    _targetPosition = Vec3(_dragEventData->position, 0);
    _dragDeltaLowPassFiltered +=
        (WayOf(*_dragEventData) - _dragDeltaLowPassFiltered) * MathUtility::Clamp01(deltaTime * 10);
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

// ---------------------------------------------------------------------------------------------------------------- room

// While views come and go it leaves at once, but does not return.
void DraggableBubble::GiveWay() {
    constexpr double betweenLooks = 0.2, betweenGlances = 0.05, longestIntro = 0.6;
    const double now = Time::UnscaledNow();
    if (!_home) _home = Rectangle().AnchoredPosition();
    if (const Vec2 screen = Devices::ScreenSize(); std::exchange(_screen, screen) != screen)
        _views.clear(), _state = State::Resized;
    if (auto views = FreePlaces::ViewsBelow(Canvas::Of(*this)->Root()); views != _views) {
        _views = std::move(views);
        _viewsSettle = now + longestIntro, _nextLook = now;
    }
    const bool areViewsSettled = now >= _viewsSettle;
    // What a finger moves below it, a map say, has yet to come to rest.
    if (now >= _nextLook && EventSystem::Pointers().empty()) {
        _nextLook = now + (areViewsSettled ? betweenLooks : betweenGlances);
        LookForRoom(areViewsSettled);
    }
    if (!_way || _way != _wayFound)
        Leave();
    else if (areViewsSettled)
        _state = State::Shown;
}

void DraggableBubble::Leave() {
    if (_state == State::Shown) _state = State::Away;
}

// Short ways it slides. It never flies across a view: it fades, and is at the new place once two looks in turn have
// found the same.
void DraggableBubble::LookForRoom(bool areViewsSettled) {
    if (!_firstEngagedHasHappened) _targetPosition = Vec3(Home(), 0);
    const auto way = WayToRoom();
    const bool isFoundAgain = way == std::exchange(_wayFound, way);
    if (way == _way || !areViewsSettled) return;
    const float own = Rectangle().Size().x * Canvas::Of(*this)->ScaleFactor();
    const bool slides = _state == State::Shown && way && glm::distance(*way, *_way) < own;
    if (!slides && !isFoundAgain) return;
    _way = way;
    if (way && !slides) Stand();
}

Vec2 DraggableBubble::Home() const {
    const auto& rectangle = Rectangle();
    return Vec2(Owner().Position()) + (_home.value_or(rectangle.AnchoredPosition()) - rectangle.AnchoredPosition()) *
                                          Canvas::Of(rectangle)->ScaleFactor();
}

std::optional<Vec2> DraggableBubble::WayToRoom() const {
    const auto& canvas = Canvas::Of(*this)->Root();
    constexpr float gap = 10;
    const Vec2 wanted = _targetPosition, size = (Rectangle().Size() + 2 * gap) * canvas.ScaleFactor();
    const Rect area = AllowedArea();
    const FreePlaces free(canvas);
    std::vector<Vec2> places{wanted};
    for (float x = area.x; x <= area.Right(); x += size.x / 4)
        places.insert(places.end(), {{x, area.y}, {x, area.Top()}});
    for (float y = area.y; y <= area.Top(); y += size.y / 4)
        places.insert(places.end(), {{area.x, y}, {area.Right(), y}});
    std::ranges::stable_sort(places, {}, [&](Vec2 place) { return glm::distance(place, wanted); });
    const auto found = std::ranges::find_if(places, [&](Vec2 place) {
        const Vec2 corner = place - size / 2.0f;
        return free.Has({corner.x, corner.y, size.x, size.y});
    });
    return found == places.end() ? std::nullopt : std::optional(*found - wanted);
}
