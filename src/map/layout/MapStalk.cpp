/*
 * Moves an icon's rectangle aside by a shift that eases towards its goal in unscaled time, and
 * stretches the stalk back along that shift. SetAside and SetCovered only set goals, apart from
 * the first placing and the raycasts, and Update approaches them frame by frame.
 */
#include "map/layout/MapStalk.h"

#include "engine/core/Time.h"
#include "foundation/VectorUtility.h"

REGISTER_TYPE(MapStalk);

// The local position includes the shift, so it is taken off again.
Vec2 MapStalk::Place() const { return Vec2(Owner().LocalPosition()) - RectTransform::Of(*this).Shift(); }

void MapStalk::SetAside(Vec2 aside) {
    _aside = aside;
    // The first call after being disabled jumps straight there instead of gliding.
    if (!std::exchange(_isPlaced, true)) MoveTo(aside);
}

void MapStalk::SetCovered(bool isCovered) {
    _isCovered = isCovered;
    if (_fader) _fader->SetBlocksRaycasts(!isCovered);
}

void MapStalk::Update() {
    Follow();
    if (!_fader) return;
    constexpr float FadesIn = 0.15f;  // seconds
    _fader->SetAlpha(
        MathUtility::MoveTowards(_fader->Alpha(), _isCovered ? 0 : 1, Time::UnscaledDeltaTime() / FadesIn));
}

void MapStalk::Follow() {
    constexpr float Rate = 12, Arrived = 0.5f;
    const Vec2 shown = RectTransform::Of(*this).Shift();
    if (shown == _aside) return;
    const Vec2 next = VectorUtility::LerpOverTime(shown, _aside, Rate, Time::UnscaledDeltaTime());
    // Easing alone would only come closer and closer, so the last half unit is skipped.
    MoveTo(glm::distance(next, _aside) < Arrived ? _aside : next);
}

void MapStalk::MoveTo(Vec2 aside) {
    RectTransform::Of(*this).SetShift(aside);
    if (!_stalk) return;
    const float length = glm::length(aside), scale = Owner().LocalScale().x;
    _stalk->Owner().SetActive(length > 0);
    _stalk->Owner().SetLocalScale(Vec3{1 / scale});  // as thick for small icons
    // The angle points from the icon back to its place, opposite to the shift.
    _stalk->Owner().SetLocalRotation(FromEuler({0, 0, glm::degrees(std::atan2(-aside.y, -aside.x))}));
    _stalk->SetSize(0, length);
}
