#include "customisation/parts/SlotLabel.h"

#include <numbers>

#include "engine/controls/Focus.h"
#include "engine/ui/Canvas.h"
#include "foundation/MathUtility.h"
#include "foundation/ui/TextLocalizer.h"
#include "ui/PointOnScreen.h"

REGISTER_TYPE(SlotLabel);

static void Jump(AnimationSequence& animation) {
    animation.Play();
    animation.Complete();
}

void SlotLabel::Setup(const Ref<SlotDefinition>& slotDefinition, const Ref<SlotLabelAnchor>& labelAnchor, bool anyNew,
                      bool slotChanged, int ownedItems, int totalItems) {
    _slotDefinition = slotDefinition;
    _labelAnchor = labelAnchor;
    for (const auto& indicator : _changeIndicators) indicator->SetActive(slotChanged);
    for (const auto& indicator : _newIndicators) indicator->SetActive(anyNew);
    for (const auto& label : _labels) TextLocalizerUtility::Localize(*label, slotDefinition->Name);
    for (const auto& label : _ownedItemCount) label->SetText(fmt::format("{}/{}", ownedItems, totalItems));
    _plateDistance = _plate->AnchoredPosition().x, _plateHeight = _plate->AnchoredPosition().y;
    _lineLength = _line->Size().x;
    _camera = Camera::Main();
    _showing = ExceededShowThreshold();
    Jump(_showing ? *_showAnimation : *_hideAnimation);
    _sideChangeLocked = true;
    _isRightSideActive = IsRightSide();
    Jump(SideAnimation());
}

float SlotLabel::GetAngle() const {
    const Vec3 faces = _labelAnchor->Owner().ForwardAxis();
    const Vec3 toCamera = _camera->Owner().Position() - _labelAnchor->Owner().Position();
    const float lengths = std::sqrt(glm::dot(faces, faces) * glm::dot(toCamera, toCamera));
    return lengths < 1e-15f ? 0 : glm::degrees(std::acos(std::clamp(glm::dot(faces, toCamera) / lengths, -1.0f, 1.0f)));
}

float SlotLabel::SideOfMiddle() const { return _camera->WorldToViewport(_labelAnchor->Owner().Position()).x - 0.5f; }

void SlotLabel::LateUpdate() {
    if (!_labelAnchor || !_camera) return;  // the car is being built anew
    Follow();
    KeepInView();
    ShowOrHide();
    ChangeSide();
    _rootGroup->SetBlocksRaycasts(_showing);
}

void SlotLabel::Follow() {
    const Vec3 point = PointOnScreen(*_camera, _labelAnchor->Owner().Position());
    _rectTransform->Owner().SetPosition({point.x, point.y, 0});
    _depth = point.z;
    _smallHintAlphaGroup->SetAlpha(
        MathUtility::Clamp01(MathUtility::InverseLerpUnclamped(_smallHintHideAngle, _smallHintShowAngle, GetAngle())));
    const float far = MathUtility::Clamp01(MathUtility::InverseLerpUnclamped(_scaleDepthStart, _scaleDepthEnd, _depth));
    _scaleTarget->Owner().SetLocalScale(Vec3{std::lerp(_maxScale, _minScale, far)});
}

void SlotLabel::KeepInView() {
    const auto& canvas = Canvas::Of(*_rectTransform)->Root();
    const Vec2 size = canvas.Rectangle().Size(),
               point = Vec2(_rectTransform->Owner().Position()) / canvas.ScaleFactor();
    const float scale = _scaleTarget->Owner().LocalScale().x;
    const float room = (_isRightSideActive ? size.x - point.x : point.x) - _margin, above = size.y - point.y - _header;
    const float missing = (_plateDistance + _plate->Size().x / 2) - room / scale;
    const float push = std::clamp(missing, 0.0f, _lineLength);
    const float height = std::clamp(above / scale - _plate->Size().y / 2, -_plateHeight, _plateHeight);
    _plate->SetAnchoredPosition({_plateDistance + (_isRightSideActive ? -push : push), height});
    const float corner = std::abs(height);  // the rise is as steep as ever
    _rise->SetSize(0, corner * std::numbers::sqrt2_v<float>);
    _rise->Owner().SetLocalRotation(glm::angleAxis(glm::radians(height < 0 ? -45.0f : 45.0f), Vec3{0, 0, 1}));
    _line->SetAnchoredPosition({corner, height});
    _line->SetSize(0, _lineLength + _plateHeight - corner - push);
}

void SlotLabel::ShowOrHide() {
    const bool isWanted =
        (IsOnlyOne && Focus::IsShown()) || (_showing ? !ExceededHideThreshold() : ExceededShowThreshold());
    if (_showing == isWanted) return;
    _showing = !_showing;
    (_showing ? _showAnimation : _hideAnimation)->Play();
}

void SlotLabel::ChangeSide() {
    if (_sideChangeLocked) {
        _sideChangeLocked = !ExceededSideChangeUnlockThreshold();
        return;
    }
    if (IsRightSide() == _isRightSideActive) return;
    _isRightSideActive = !_isRightSideActive;
    _sideChangeLocked = true;
    SideAnimation().Play();
}
